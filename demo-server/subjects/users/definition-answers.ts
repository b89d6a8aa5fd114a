/*
 * Builds the request handlers that list, show, save, activate, deactivate and delete definitions
 * and their values. A plan supplies the wire names, the tenant's lists and the checks on use, so
 * the same logic answers for users and companies. Each handler fetches the tenant's Definitions
 * object when it is called; those that write assign new arrays to it and then run the plan's
 * changed step. A refusal is a word in the reply rather than an error, and what was refused stays
 * as it was.
 */
import {
  type Definition,
  type Definitions,
  idsIn,
  textOf,
} from '#demo-server/subjects/users/definitions';
import type { Call } from '#demo-server/world';
import type { DefinitionWire, WireRecord } from '#protocol/users/definitions';

type Reply = (call: Call) => unknown;

/**
 * A flag is on when it is true or the text 'true'. Anything else, such as 1, 'TRUE' or a missing
 * field, counts as off.
 */
const isOn = (value: unknown) => value === true || value === 'true';
const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();

export interface AnswerPlan {
  readonly wire: DefinitionWire;
  /**
   * Must return the same object on every call for a tenant, because the saving handlers assign to
   * its lists and later calls read them back.
   */
  readonly of: (tenant: Call['tenant']) => Definitions;
  /** The first letters of new ids. */
  readonly prefix: string;
  /**
   * Pairs the name of a control with its code: saving turns the code into the name, and the
   * details turn it back.
   */
  readonly controls: readonly { readonly ControlType: string; readonly ControlTypeCode: string }[];
  /** Whether somebody has this value. */
  readonly isUsed: (call: Call, value: string) => boolean;
  /** Whether somebody has a value in this field. */
  readonly isFilled: (call: Call, field: string) => boolean;
  /**
   * Runs once the new lists are in place, so it can read them. A refused save returns before it,
   * but a bulk change runs it even if every row was refused.
   */
  readonly changed?: (call: Call) => void;
}

const doneWords: Readonly<Record<string, string>> = {
  ACTIVATE: 'ACTIVATED',
  DEACTIVATE: 'DEACTIVATED',
  DELETE: 'DELETED',
};

type Things = readonly { readonly id: string }[];

function nextID(things: Things, prefix: string): string {
  // Letters are dropped before counting, so masters and fields share one series: with CM1 to CM4
  // and F1 to F3 the highest number is 4, and the next id is CM5 or F5. An id without digits
  // counts as 0, and an empty list starts at 1.
  const numbers = things.map(({ id }) => Number(id.replace(/\D/g, '')));
  return `${prefix}${Math.max(0, ...numbers) + 1}`;
}

/** The replies about fields and lists of values, for users and companies alike. */
export function definitionAnswers(plan: AnswerPlan) {
  const { wire, of, prefix, controls } = plan;

  const list: Reply = ({ tenant }) =>
    of(tenant).definitions.map(({ id, name, isMaster, isActive, control, record }) => ({
      [wire.rows.id]: id,
      [wire.rows.name]: name,
      [wire.rows.kind]: isMaster ? 'UserMaster' : 'UserField',
      typeOfView: control,
      isCompulsory: isOn(record['isCompulsory']),
      active_Flag: isActive,
    }));

  const details =
    (parameter: string): Reply =>
    ({ tenant, query }) => {
      const wanted = query.get(parameter) ?? '';
      const found = of(tenant).definitions.find(({ id }) => isSame(id, wanted));
      if (!found) return null;
      const names = found.isMaster ? wire.masters : wire.fields;
      const code = controls.find(({ ControlType }) => isSame(ControlType, found.control));
      // The saved record is spread first, so that the properties below win over older copies of
      // the same settings in it.
      return {
        ...found.record,
        [names.id]: found.id,
        [names.name]: found.name,
        [names.control]: names.control === 'typeOfView' ? found.control : code?.ControlTypeCode,
        active_Flag: found.isActive,
        hasParent: found.mandatory.length + found.others.length > 0,
        mandatoryMaster: found.mandatory.map((id) => ({ [wire.parentIDs.mandatory]: id })),
        nonMandatoryMaster: found.others.map((id) => ({ [wire.parentIDs.others]: id })),
      };
    };

  const save =
    (isMaster: boolean, refusal: string): Reply =>
    (call) => {
      const kept = of(call.tenant);
      const names = isMaster ? wire.masters : wire.fields;
      const record = call.body as WireRecord;
      const id = textOf(record[names.id]);
      const name = textOf(record[names.name]);
      // Leaves out the definition being saved, so that it can keep its own name. Masters and
      // fields are compared together, so a field can't take the name of a master, whatever the
      // letter case.
      const others = kept.definitions.filter((one) => one.id !== id);
      if (others.some((one) => isSame(one.name, name))) return refusal;
      const control = textOf(record[names.control]);
      // A text that matches no code is stored as the control just as it came.
      const type = controls.find((one) => isSame(one.ControlTypeCode, control));
      const definition: Definition = {
        id: id || nextID(kept.definitions, isMaster ? prefix : 'F'),
        isMaster,
        name,
        isActive: isOn(record['active_Flag']),
        control: type?.ControlType ?? control,
        mandatory: idsIn(record[names.mandatory]),
        others: idsIn(record[names.others]),
        record,
      };
      // With an id, the definition takes the place of the old one and keeps its position in the
      // list; without one, it goes to the end.
      kept.definitions = id
        ? kept.definitions.map((one) => (one.id === id ? definition : one))
        : [...kept.definitions, definition];
      plan.changed?.(call);
      return 'DEFINITIONSAVED';
    };

  /** Whether a value or field is in use, by a record or by others that depend on it. */
  function isNeeded(call: Call, id: string): boolean {
    const { definitions, values } = of(call.tenant);
    // Serves masters, fields and values alike, since it only compares ids. Inactive dependents
    // count too. Among the demo companies, CM1 is needed because CM2 lists it as mandatory, and
    // CV1 because CV3 has it as a parent. The last check covers a master whose values are in use
    // though nothing names the master itself.
    return (
      plan.isUsed(call, id) ||
      values.some(({ parents }) => parents.includes(id)) ||
      definitions.some(({ mandatory, others }) => [...mandatory, ...others].includes(id)) ||
      values.some((value) => value.master === id && plan.isUsed(call, value.id))
    );
  }

  const manage =
    (kind: 'masters' | 'fields' | 'values', refusal: string): Reply =>
    (call) => {
      const names = wire.bulk[kind];
      const body = call.body as WireRecord;
      const action = textOf(body[names.action]);
      const kept = of(call.tenant);
      // All ids are judged before anything changes. Deleting CM1 and CM2 in one request therefore
      // still refuses CM1, as CM2 depends on it at that moment.
      const rows = idsIn(body[names.ids]).map((id) => {
        // A deactivated field keeps its data.
        const isLost = action === 'DELETE' && plan.isFilled(call, id);
        // Activating is never refused, as it takes nothing away from a record.
        const isRefused = isLost || (action !== 'ACTIVATE' && isNeeded(call, id));
        const word = isRefused ? refusal : doneWords[action];
        return { [names.ids]: id, [names.word]: word, isRefused, id };
      });
      const done = new Set(rows.filter((row) => !row.isRefused).map(({ id }) => id));
      const change = <Thing extends { readonly id: string; readonly isActive: boolean }>(
        things: readonly Thing[],
      ) =>
        action === 'DELETE'
          ? things.filter(({ id }) => !done.has(id))
          : things.map((one) =>
              done.has(one.id) ? { ...one, isActive: action === 'ACTIVATE' } : one,
            );
      if (kind === 'values') kept.values = change(kept.values);
      else {
        kept.definitions = change(kept.definitions);
        // Deleting a master takes its values with it; otherwise they would point to a master that
        // no longer exists.
        const left = new Set(kept.definitions.map(({ id }) => id));
        kept.values = kept.values.filter(({ master }) => left.has(master));
      }
      plan.changed?.(call);
      // Drops isRefused and the plain id, which serve only the steps above.
      return rows.map((row) => ({ [names.ids]: row[names.ids], [names.word]: row[names.word] }));
    };

  const valueList: Reply = ({ tenant }) => {
    const { definitions, values } = of(tenant);
    // A map spares a search through the definitions for each value, and a master can have
    // thousands, as the demo cost centres do.
    const nameOf = new Map(definitions.map(({ id, name }) => [id, name]));
    return values.map(({ id, master, name, isActive }) => ({
      [wire.values.id]: id,
      [wire.values.name]: name,
      masterName: nameOf.get(master),
      active_Flag: isActive,
    }));
  };

  const valueDetails =
    (parameter: string): Reply =>
    ({ tenant, query }) => {
      const found = of(tenant).values.find(({ id }) => id === query.get(parameter));
      if (!found) return null;
      return {
        [wire.values.id]: found.id,
        [wire.values.master]: found.master,
        [wire.values.name]: found.name,
        description: found.description,
        active_Flag: found.isActive,
        parentIDs: found.parents.map((id) => ({ [wire.values.parentID]: id })),
      };
    };

  const parents =
    (parameter: string): Reply =>
    ({ tenant, query }) => {
      const { definitions, values } = of(tenant);
      const master = definitions.find(({ id }) => id === query.get(parameter));
      // Mandatory and optional parents are treated alike. An unknown id gives an empty set and so
      // an empty list. For CM2 the reply holds CM1 with its active values, Belgium and
      // Netherlands.
      const above = new Set([...(master?.mandatory ?? []), ...(master?.others ?? [])]);
      return definitions
        .filter(({ id }) => above.has(id))
        .map(({ id, name }) => ({
          [wire.rows.id]: id,
          [wire.rows.name]: name,
          [wire.values.group]: values
            .filter((value) => value.master === id && value.isActive)
            .map((value) => ({ [wire.values.id]: value.id, [wire.values.name]: value.name })),
        }));
    };

  const saveValue =
    (refusal: string): Reply =>
    (call) => {
      const kept = of(call.tenant);
      const record = call.body as WireRecord;
      const { id: idName, master: masterName, name: nameName, parents: parentsName } = wire.values;
      const [id, master] = [textOf(record[idName]), textOf(record[masterName])];
      const [name, above] = [textOf(record[nameName]), idsIn(record[parentsName])];
      // A name may occur twice in one master if the parents differ, as Newport does under regions
      // 101 and 102. Another new Newport under 101 would be refused.
      const isTaken = kept.values.some(
        (one) =>
          one.id !== id &&
          one.master === master &&
          isSame(one.name, name) &&
          one.parents.join() === above.join(),
      );
      if (isTaken) return refusal;
      // A blank prefix stays blank for the ids of values, and any other prefix becomes CV. After
      // CV5 the next company value is CV6.
      const value = {
        id: id || nextID(kept.values, prefix && 'CV'),
        master,
        name,
        description: textOf(record['description']),
        isActive: isOn(record['active_Flag']),
        parents: above,
      };
      kept.values = id
        ? kept.values.map((one) => (one.id === id ? value : one))
        : [...kept.values, value];
      plan.changed?.(call);
      return 'DEFINITIONSAVED';
    };

  return { list, details, save, manage, valueList, valueDetails, parents, saveValue };
}

import { computed, linkedSignal, type Signal, signal } from '@angular/core';
import { map } from 'rxjs';
import type { Loaded } from '#core/load';
import { isOn } from '#protocol/is-on';
import { choicesOf, injectLoadList, type ListSource, type LoadList } from './editor-list';
import { stepKinds } from './step-kinds';
import { loadStepObjects } from './step-objects';

const userFormType = 'User Feedback On LearningPath';

/** Whether a list has arrived or failed once. A later try doesn't hold up the next lists. */
const wasTried = ({ status }: Loaded<unknown>): Signal<boolean> =>
  linkedSignal<string, boolean>({
    source: status,
    computation: (now, before) => (before?.value ?? false) || ['failed', 'ready'].includes(now),
  });

/**
 * Loads the lists from which somebody chooses when he makes a path. `uses` tells whether the path has
 * steps of a kind, `ownID` is the path's id.
 */
export function loadPathLists(
  source: () => ListSource,
  uses: (module: number) => boolean,
  ownID: number,
) {
  const loadList = injectLoadList(source);
  /** Whether the list before was tried. Editors that ask in turn load the next one only then. */
  let isTurn: Signal<boolean> = signal(true);
  /** Loads a list that every path needs. */
  const forEveryPath: LoadList = (name, request, isLogged) => {
    const mayAsk = isTurn;
    const list = loadList(
      name,
      (from) => (from.asksInTurn && !mayAsk() ? undefined : request(from)),
      isLogged,
    );
    isTurn = wasTried(list);
    return list;
  };
  const categories = forEveryPath(
    'getTrainingCategory',
    ({ domainID, service }) => service.getTrainingCategory(domainID),
    false,
  );
  const trainings = forEveryPath('getTrainingList', ({ domainID, service }) =>
    service.getTrainingList(domainID),
  );
  const haveTrainings = isTurn;
  const forms = forEveryPath('getSetFeedback', ({ domainID, service }) =>
    service.getSetFeedback({
      feedbackID: 0,
      name: '',
      description: '',
      feedbackTypeID: 0,
      typeName: userFormType,
      domainID,
      response: '',
    }),
  );
  const documents = forEveryPath('getdocument', ({ domainID, getdocument }) =>
    getdocument?.(domainID).pipe(
      map((rows) => (rows ?? []).filter(({ Active_Flag }) => isOn(Active_Flag))),
    ),
  );
  const ratings = forEveryPath('getSetRating', ({ domainID, service }) =>
    service.getSetRating({
      ID: 0,
      Name: '',
      Color: '',
      Shape: '',
      DomainID: domainID,
      response: '',
      RatingOption: [{ ID: 0, Option: '', Value: 0, Sequence: 0 }],
    }),
  );
  const topics = forEveryPath('getMasterTopicName', ({ domainID, service }) =>
    service.getMasterTopicName(domainID),
  );
  const usesAny = computed(() => Object.values(stepKinds).some(({ id }) => uses(id)));
  const conditions = loadList('getLearningPathCondition', ({ domainID, service }) =>
    usesAny()
      ? service
          .getLearningPathCondition(domainID)
          .pipe(map((rows) => (rows ?? []).filter((row) => row.Conditions && row.ConditionsType)))
      : undefined,
  );
  const formChoices = (fits: (typeName: string) => boolean) =>
    choicesOf(
      {
        ...forms,
        value: computed(() => forms.value().filter(({ typeName = '' }) => fits(typeName))),
      },
      'feedbackID',
      'name',
    );
  return {
    categories,
    trainings,
    /** Whether it is the turn of the stored path, which loads after the trainings. */
    mayLoadPath: computed(() => !source().asksInTurn || haveTrainings()),
    ratings,
    topics,
    conditions,
    documentChoices: choicesOf(documents, 'Ref_Document_ID', 'Document_Name'),
    userForms: formChoices((typeName) => typeName === userFormType),
    managerForms: formChoices((typeName) => typeName.startsWith('Manager')),
    ...loadStepObjects(loadList, uses, wasTried(conditions), ownID),
  };
}

export type PathLists = ReturnType<typeof loadPathLists>;

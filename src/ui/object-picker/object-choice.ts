/** What is chosen of a module. */
export interface ObjectChoice {
  /** The chosen type, and below it the module by its code; "" until the user chooses. */
  readonly type: string;
  readonly module: string;
  /** The code of the event that has to happen. */
  readonly event: string;
  /** Codes of all that may have to happen, where several can. */
  readonly activities?: readonly string[];
  /** Whether every object of the module is meant; then `ids` is empty. */
  readonly isAll: boolean;
  readonly ids: readonly string[];
  /** A number in place of objects. */
  readonly amount: string;
}

export const noObjects: ObjectChoice = {
  type: '',
  module: '',
  event: '',
  isAll: false,
  ids: [],
  amount: '',
};

/** The part of a choice that counts as unsaved input: looking through the modules doesn't. */
export const pickedIn = ({ activities = [], amount, event, ids, isAll }: ObjectChoice) => ({
  activities,
  amount,
  event,
  ids,
  isAll,
});

/** What somebody has chosen, with all that the server's lists tell of it. */
export interface PickedObjects {
  readonly type: string;
  readonly moduleCode: string;
  readonly moduleName: string;
  readonly hasObjects: boolean;
  readonly isAll: boolean;
  /** The chosen objects, in the order in which they were ticked. */
  readonly objects: readonly { readonly id: string; readonly name: string }[];
  /** How many objects of the module haven't expired. */
  readonly selectable: number;
  readonly event: { readonly id: string; readonly text: string } | undefined;
}

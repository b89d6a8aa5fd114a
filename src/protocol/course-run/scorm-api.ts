import type { ScormApi } from '#protocol/course-run/scorm';
import type { ScormAttempt } from '#protocol/course-run/scorm-attempt';

/** Texts of the run-time's error codes. */
const errorTexts: Readonly<Record<string, string>> = {
  101: 'General Exception',
  201: 'Invalid argument error',
  202: 'Element cannot have children',
  203: 'Element not an array. Cannot have count.',
  301: 'Not initialized',
  401: 'Not implemented error',
  402: 'Invalid set value, element is a keyword',
  403: 'Element is read only',
  404: 'Element is write only',
  405: 'Incorrect Data Type',
};

export interface ScormHost {
  /** The attempt as it stands; the host keeps it. */
  read(): Pick<ScormAttempt, 'entry' | 'values'>;
  /** Called for every value that the course sets, also for one that it has set before. */
  write(element: string, value: string): void;
  /** Whether the attempt has been opened. */
  isOpen(): boolean;
  /** Called when the course asks for its values to be saved. */
  commit?(): void;
  /** The course says that it is done; it may still begin again. */
  end?(): void;
  /** The course is done, and hasn't begun again within a second. */
  finish(): void;
}

const second = 1000;

/**
 * What a course reads where no value is held yet, in the standard's words: packages compare these,
 * and add up the time. What is stored and posted stays empty.
 */
const usual: Readonly<Record<string, string>> = {
  'cmi.core.credit': 'credit',
  'cmi.core.lesson_mode': 'normal',
  'cmi.core.lesson_status': 'not attempted',
  'cmi.core.total_time': '0000:00:00.00',
};

/**
 * Whether a page in one of the frames is being left for another, and calls from its last moment: the
 * learner has turned it, and the next one may not speak with the run-time.
 */
function isTurning(page: Window): boolean {
  return Array.from({ length: page.length }, (_, i) => page[i] as Window).some((frame) => {
    try {
      const { event } = frame as { readonly event?: Event };
      return ['beforeunload', 'pagehide', 'unload'].includes(event?.type ?? '') || isTurning(frame);
    } catch {
      return false; // a frame of another site, which can't be read
    }
  });
}

/** The object that a course looks for. It always answers at once, and never with an error. */
export function scormApi(host: ScormHost): ScormApi {
  let interactions = 0;
  let ending: ReturnType<typeof setTimeout> | undefined;
  /**
   * Whether the course begins and ends anew for each value or page. Then its end doesn't close it:
   * only the learner knows when he is done.
   */
  let endsOften = false;
  let isOver = false;
  return {
    get values() {
      return host.read().values;
    },
    LMSInitialize() {
      endsOften ||= ending !== undefined;
      clearTimeout(ending);
      isOver = false;
      return String(host.isOpen());
    },
    LMSGetValue(element = '') {
      if (element === 'cmi.interactions._count') return String(++interactions);
      const { entry, values } = host.read();
      // Packages put the next objective at this place.
      if (element === 'cmi.objectives._count') return String(objectivesIn(values));
      if (element === 'cmi.core.entry') return values[element] ?? entry;
      const value = values[element] || (usual[element] ?? '');
      // Phones store it for runs that set no status; packages know no such word.
      const isOurs = element === 'cmi.core.lesson_status' && /^in ?progress$/i.test(value);
      return isOurs ? 'incomplete' : value;
    },
    LMSSetValue(element = '', value = '') {
      // Some packages divide by their points although they have none.
      const isNone = element.includes('.score.') && String(value) === 'NaN';
      if (!isNone) host.write(element, String(value));
      return 'true';
    },
    LMSCommit() {
      host.commit?.();
      return 'true';
    },
    LMSFinish() {
      host.end?.();
      clearTimeout(ending);
      endsOften ||= !isOver && isTurning(window); // "Exit" may lead to a last page
      isOver = true;
      if (!endsOften) ending = setTimeout(() => host.finish(), second);
      return 'true';
    },
    LMSGetLastError: () => '0',
    LMSGetErrorString: (code = '') => errorTexts[code] ?? '',
    LMSGetDiagnostic: () => '',
  };
}

function objectivesIn(values: ScormAttempt['values']): number {
  const names = Object.keys(values).join();
  return new Set(names.match(/cmi\.objectives\.\d+/g)).size;
}

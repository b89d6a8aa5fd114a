/** The modules on which feedback can be given, in the order of the list. */
const courses = {
  code: 'Elearn',
  name: 'Elearn',
  label: 'SELECTCOURSE',
  none: 'Select Course',
  missing: 'PLEASESELECTCOURSE',
  user: 'USER FEEDBACK ON COURSE',
  manager: 'MANAGER FEEDBACK ON USER FOR COURSE',
  trainer: '',
};
const trainings = {
  code: 'Training',
  name: 'Classroom Training',
  label: 'SELECTTB',
  none: 'Select Training Batch',
  missing: 'PLEASESELECTTRAINNGBATCH',
  user: 'USER FEEDBACK ON TRAINING',
  manager: 'MANAGER FEEDBACK ON USER FOR TRAINING',
  trainer: 'TRAINER FEEDBACK ON TRAINEE',
};
const paths = {
  code: 'Learningpath',
  name: 'Learning Path',
  label: 'SELECTLEARNINGPATH',
  none: 'Select Learning Path',
  missing: 'PLEASESELECTLEARNINGPATH',
  user: 'USER FEEDBACK ON LEARNINGPATH',
  manager: 'MANAGER FEEDBACK ON USER FOR LEARNINGPATH',
  trainer: '',
};

export const moduleTypes = [trainings, courses, paths];

export type FeedbackGiver = 'Manager' | 'Trainer' | 'User';

/** The type of forms that these people fill in. Only trainings have trainers. */
export function formType(module: string, giver: FeedbackGiver): string {
  const { manager, trainer, user } = moduleTypes.find(({ code }) => code === module) ?? paths;
  if (giver === 'User') return user;
  return (giver === 'Trainer' && trainer) || manager;
}

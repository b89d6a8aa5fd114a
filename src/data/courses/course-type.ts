/** What a type of course is called. */
export function getCourseType(type = ''): string {
  return type === 'SCORM Course' ? 'Interactive Course' : type;
}

/** The ids of the learning paths that hold a course or assessment; the server joins them by ",". */
export function pathsAround(step?: { readonly LearningPathIDs?: string }): readonly string[] {
  const ids = (step?.LearningPathIDs ?? '').replace(/\s/g, '').split(',');
  return [...new Set(ids)].filter(Boolean);
}

/**
 * Milliseconds of processor time for some work. On a busy machine that doesn't grow, as the clock's
 * would.
 */
export function processorTime(work: () => void): number {
  const before = process.threadCpuUsage();
  work();
  const { user, system } = process.threadCpuUsage(before);
  return (user + system) / 1000;
}

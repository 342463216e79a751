/** The answer, or the fallback when it takes longer: what hangs, such as a network disk, holds up nobody else. */
export function within<Value, Fallback>(
  milliseconds: number,
  answer: Promise<Value>,
  fallback: Fallback,
): Promise<Value | Fallback> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => resolve(fallback), milliseconds);
    answer.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/** Marks the page while the studio's own preference or the system asks for no motion; styles ask for the mark. */
export function followMotion(reduce: boolean): () => void {
  const system = matchMedia("(prefers-reduced-motion: reduce)");
  const mark = () => void document.documentElement.classList.toggle("calm", reduce || system.matches);
  mark();
  system.addEventListener("change", mark);
  return () => system.removeEventListener("change", mark);
}

export const isCalm = (): boolean => document.documentElement.classList.contains("calm");

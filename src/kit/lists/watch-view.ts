/** Looks at once, and again whenever the element scrolls or has another size. The answer ends it. */
export function watchView(element: HTMLElement, look: () => void): () => void {
  look();
  const watch = new ResizeObserver(look);
  watch.observe(element);
  element.addEventListener("scroll", look, { passive: true });
  return () => {
    watch.disconnect();
    element.removeEventListener("scroll", look);
  };
}

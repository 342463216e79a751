import { useSyncExternalStore } from "react";
import { createStore } from "../../base/store.ts";

/** Under these lengths the styles leave things out: `tokens.css` asks for the marks. */
const marks = { tight: ["width", 1440], low: ["height", 900], lowest: ["height", 720] } as const;

const size = createStore({ width: 0, height: 0 });
// Before anything is drawn; tests outside a page have no window.
if (typeof window !== "undefined") follow();

/** The window in lengths of the page, which the interface size makes larger: media queries know nothing of it. */
function follow(): void {
  const root = document.documentElement;
  const measure = () => {
    const zoom = root.currentCSSZoom;
    size.patch({ width: innerWidth / zoom, height: innerHeight / zoom });
    for (const [mark, [side, least]] of Object.entries(marks))
      root.classList.toggle(mark, size.get()[side] < least);
    // In place of 100vw and 100vh
    for (const side of ["width", "height"] as const)
      root.style.setProperty(`--page-${side}`, `${size.get()[side]}px`);
    // One pixel of the screen: the browser rounds borders to it, but not what is drawn or as high as a line. Rounded up,
    // since a line that is a trace thinner can vanish between two pixels.
    root.style.setProperty("--hair", `${Math.ceil(1000 / zoom) / 1000}px`);
  };
  measure();
  window.addEventListener("resize", measure);
  // Another interface size is another width of the root.
  new ResizeObserver(measure).observe(root);
}

export const usePageNarrowerThan = (width: number): boolean =>
  useSyncExternalStore(size.subscribe, () => size.get().width < width);

export const usePageLowerThan = (height: number): boolean =>
  useSyncExternalStore(size.subscribe, () => size.get().height < height);

import { isTextField } from "../base/text-field.ts";
import { deepTarget, listenLast } from "./page-events.ts";

interface WindowReport {
  moved(): void;
  focus(focused: boolean): void;
  fullscreen(fullscreen: boolean): void;
}

/** Tells what happens to the window, and keeps a stray drop or a closing window from replacing the page. */
export function guardWindow(report: WindowReport): void {
  window.addEventListener("focus", () => report.focus(true));
  window.addEventListener("blur", () => report.focus(false));
  const full = matchMedia("(display-mode: fullscreen)");
  full.addEventListener("change", () => report.fullscreen(full.matches));
  window.addEventListener("resize", report.moved);

  // The browser has no event for a moved window.
  let place = "";
  setInterval(() => {
    const now = `${screenX},${screenY}`;
    if (place && now !== place) report.moved();
    place = now;
  }, 1000);

  // Makes the browser ask, and the host decides.
  window.addEventListener("beforeunload", (event) => event.preventDefault());

  // A file dropped where nobody takes it would be opened in place of the page.
  const refuse = (event: Event) => {
    if (event.defaultPrevented || !(event instanceof DragEvent)) return;
    event.preventDefault();
    if (event.dataTransfer) event.dataTransfer.dropEffect = "none";
  };
  listenLast("dragover", refuse);
  listenLast("drop", refuse);

  // The browser's own menu offers to reload the page; fields keep theirs for the spelling.
  listenLast("contextmenu", (event) => {
    if (!isTextField(deepTarget(event))) event.preventDefault();
  });
}

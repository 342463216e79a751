/** Milliseconds without a sign of the user after which the home screen and the mascots hold still */
const patience = 4000;

/** Loops that nobody watches would only heat the computer: `data-resting` on the page's root pauses them. */
export function followPresence(): void {
  const root = document.documentElement;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const rest = () => root.setAttribute("data-resting", "");
  const wake = () => {
    clearTimeout(timer);
    timer = setTimeout(rest, patience);
    if (root.hasAttribute("data-resting")) root.removeAttribute("data-resting");
  };
  for (const sign of ["pointermove", "pointerdown", "keydown", "focus"]) {
    window.addEventListener(sign, wake, { capture: true, passive: true });
  }
  window.addEventListener("blur", rest);
  wake();
}

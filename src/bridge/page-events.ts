/**
 * Hears events of the window after everybody else in the page: the listener is added anew for each event, when all
 * others are there already.
 */
export function listenLast(type: string, listener: (event: Event) => void): void {
  const renew = () => {
    window.removeEventListener(type, listener);
    window.addEventListener(type, listener);
  };
  window.addEventListener(type, renew, true);
}

/** What was really hit, also inside a component's own tree */
export const deepTarget = (event: Event): EventTarget | undefined => event.composedPath()[0];

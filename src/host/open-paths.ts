import { OPENABLE } from "../bridge/file-endings.ts";

/**
 * Paths from the command line, a second start or the system, held until the page listens: it must have said that
 * it is ready and have ended loading, whichever comes later.
 */
export function createPathQueue(deliver: (paths: readonly string[]) => void) {
  let waiting: string[] = [];
  let endings: readonly string[] = [];
  let ready = false;
  let loaded = false;

  function flush(): void {
    if (!ready || !loaded) return;
    const paths = waiting.filter(isOpenable);
    waiting = [];
    if (paths.length) deliver(paths);
  }

  const isOpenable = (path: string): boolean =>
    OPENABLE.test(path) || endings.some((ending) => path.toLowerCase().endsWith(`.${ending}`));

  return {
    add(paths: readonly string[]): void {
      waiting.push(...paths);
      flush();
    },
    /** The old page may still be there, but what it hears now would be lost. */
    pageLoading(): void {
      loaded = false;
    },
    pageReplaced(): void {
      ready = false;
    },
    pageLoaded(): void {
      loaded = true;
      flush();
    },
    /** What the page's apps open is known to the page alone. */
    pageReady(ofApps: readonly string[] = []): void {
      endings = ofApps;
      ready = true;
      flush();
    },
    get listening() {
      return ready;
    },
  };
}

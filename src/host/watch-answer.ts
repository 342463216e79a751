import type { Dialogs } from "./dialogs/dialogs.ts";

interface Hooks {
  /** The page has said that it is ready */
  listening(): boolean;
  approve(): void;
  kill(): void;
}

/** Milliseconds that a page may take to hear that the window wants to close */
const patience = 4000;

/**
 * A page that has died or hangs must not hold the window. It tells at once that it heard a close request; when it
 * doesn't, the user may wait or close.
 */
export function watchAnswer(dialogs: () => Promise<Dialogs | null>, hooks: Hooks) {
  let timer: NodeJS.Timeout | undefined;

  async function offer(): Promise<void> {
    const box = await dialogs();
    const answer = await box?.ask({
      message: "Vemble isn't answering.",
      detail: "Wait a little longer, or close it. Your safety copies are offered at the next start.",
      buttons: ["Wait", "Close Vemble"],
      cancelId: 0,
    });
    if (!timer) return;
    if (answer === 1 || !box) hooks.kill();
    else start();
  }

  function start(): void {
    clearTimeout(timer);
    timer = setTimeout(offer, patience);
  }

  function stop(): void {
    clearTimeout(timer);
    timer = undefined;
  }

  return {
    start,
    stop,
    byPage(listeners: number): void {
      stop();
      if (listeners) return;
      // A page that never came up has no work to lose and nobody to answer.
      if (!hooks.listening()) hooks.approve();
      else timer = setTimeout(offer, 0);
    },
  };
}

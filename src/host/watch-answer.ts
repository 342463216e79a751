import type { Dialogs } from "./dialogs/dialogs.ts";

interface Hooks {
  /** Resolves when the page's main thread has answered */
  ping(): Promise<unknown>;
  /** The page has said that it is ready */
  listening(): boolean;
  approve(): void;
  kill(): void;
}

/** All in milliseconds */
const pause = 5000;
const patience = 15_000;
const patienceWhileClosing = 4000;

/**
 * A page that hangs must not hold the window: it can't even hear that it shall close. So the host asks now and
 * then whether it still answers, and when it doesn't, the user may wait or close.
 */
export function watchAnswer(dialogs: () => Promise<Dialogs | null>, hooks: Hooks) {
  let timer: NodeJS.Timeout | undefined;
  let watching = false;
  let offering = false;

  async function expectAnswer(within: number): Promise<void> {
    let late: NodeJS.Timeout | undefined;
    const tooLate = new Promise<boolean>((resolve) => {
      late = setTimeout(resolve, within, false);
    });
    const answered = await Promise.race([hooks.ping().then(() => true), tooLate]).catch(() => true);
    clearTimeout(late);
    if (!answered && watching) await offer();
  }

  async function offer(): Promise<void> {
    if (offering) return;
    offering = true;
    const box = await dialogs();
    const answer = await box?.ask({
      message: "Vemble isn't answering.",
      detail: "Wait a little longer, or close it. Your safety copies are offered at the next start.",
      buttons: ["Wait", "Close Vemble"],
      cancelId: 0,
    });
    offering = false;
    if (watching && answer === 1) hooks.kill();
  }

  function next(): void {
    timer = setTimeout(() => expectAnswer(patience).finally(() => watching && next()), pause);
  }

  return {
    start(): void {
      watching = true;
      next();
    },
    stop(): void {
      watching = false;
      clearTimeout(timer);
    },
    /** The page is being asked whether the window may close. */
    closing: () => void expectAnswer(patienceWhileClosing),
    /** It has heard the question; without a listener nobody there will ever answer. */
    heard(listeners: number): void {
      if (listeners) return;
      if (hooks.listening()) void offer();
      else hooks.approve();
    },
  };
}

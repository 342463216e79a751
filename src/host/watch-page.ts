import type { Dialogs } from "./dialogs/dialogs.ts";

interface Hooks {
  /** Resolves when the page's main thread has answered */
  ping(): Promise<unknown>;
  /** The page has said that it is ready */
  listening(): boolean;
  approve(): void;
  reload(): void;
  kill(): void;
}

/** All in milliseconds */
const pause = 5000;
const patience = 15_000;
const patienceWhileClosing = 4000;
const crashesApart = 60_000;

/**
 * A page that has died is loaded again. One that hangs must not hold the window: it can't even hear that it shall
 * close. So the host asks now and then whether it still answers, and when it doesn't, the user may wait or close.
 */
export function watchPage(dialogs: () => Promise<Dialogs | null>, hooks: Hooks) {
  let timer: NodeJS.Timeout | undefined;
  let watching = false;
  let offering = false;
  let crashes: number[] = [];

  async function expectAnswer(within: number): Promise<void> {
    let late: NodeJS.Timeout | undefined;
    const tooLate = new Promise<boolean>((resolve) => {
      late = setTimeout(resolve, within, false);
    });
    const answered = await Promise.race([hooks.ping().then(() => true), tooLate]).catch(() => true);
    clearTimeout(late);
    if (!answered && watching) await offerToWait();
  }

  /** The system asks, since the page can't; true when the user gave up. */
  async function offer(message: string, stay: string): Promise<boolean> {
    if (offering) return false;
    offering = true;
    const box = await dialogs();
    const answer = await box?.ask({
      message,
      detail: "When you close it, your safety copies are offered at the next start.",
      buttons: [stay, "Close Vemble"],
      cancelId: 0,
    });
    offering = false;
    if (watching && answer === 1) hooks.kill();
    return answer === 1;
  }

  const offerToWait = () => offer("Vemble isn't answering.", "Wait");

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
    /** Its process has died; a page that dies again and again is loaded only when the user wants it. */
    async crashed(): Promise<void> {
      crashes = [...crashes.filter((time) => Date.now() - time < crashesApart), Date.now()];
      if (crashes.length > 2 && (await offer("Vemble has failed several times.", "Try again"))) return;
      hooks.reload();
    },
    /** The page is being asked whether the window may close. */
    closing: () => void expectAnswer(patienceWhileClosing),
    /** It has heard the question; without a listener nobody there will ever answer. */
    heard(listeners: number): void {
      if (listeners) return;
      if (hooks.listening()) void offerToWait();
      else hooks.approve();
    },
  };
}

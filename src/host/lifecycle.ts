import type { CloseReason } from "../bridge/records.ts";

export interface LifecycleHooks {
  readonly platform: string;
  windowExists(): boolean;
  /** Asks the page whether the window may go; it answers with `approve` or `cancel`. */
  askPage(reason: CloseReason): void;
  closeWindow(): void;
  quit(): void;
}

/**
 * The window never closes and the studio never quits on its own while the page has work: every wish to close
 * becomes one question to the page, and only its approval closes anything.
 */
export function createLifecycle(hooks: LifecycleHooks) {
  let approved = false;
  let asking = false;
  let quitting = false;
  let afterClose: (() => void | Promise<void>) | null = null;

  function ask(reason: CloseReason): void {
    if (asking) return;
    asking = true;
    hooks.askPage(reason);
  }

  /** Instead of closing, runs the action once the page approves. */
  function closeThen(action: () => void | Promise<void>, reason: CloseReason = "close"): void {
    if (!hooks.windowExists() || approved) {
      afterClose = null;
      void action();
      return;
    }
    afterClose = action;
    quitting = true;
    ask(reason);
  }

  return {
    closeThen,
    /** The user or the system closes the window; answers whether it may. */
    windowMayClose(): boolean {
      if (!approved) ask("close");
      return approved;
    },
    quit(): void {
      if (hooks.windowExists() && !approved) {
        quitting = true;
        ask("close");
      } else {
        hooks.quit();
      }
    },
    async approve(): Promise<void> {
      asking = false;
      approved = true;
      const action = afterClose;
      afterClose = null;
      if (!action) return hooks.closeWindow();
      try {
        await action();
      } catch (error) {
        // The window stays, so its next closing asks again.
        approved = false;
        quitting = false;
        throw error;
      }
    },
    cancel(): void {
      asking = false;
      quitting = false;
      afterClose = null;
    },
    /** On macOS the studio goes on without a window. */
    windowClosed(): void {
      if (hooks.platform !== "darwin" || quitting) hooks.quit();
    },
    /** A page that starts anew answers no question asked of the one before. */
    pageStarted(): void {
      asking = false;
    },
    windowOpened(): void {
      approved = false;
      asking = false;
    },
  };
}

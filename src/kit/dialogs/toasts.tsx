import { useLayoutEffect, useRef, useSyncExternalStore } from "react";
import { createStore } from "../../base/store.ts";
import "./toasts.css";

export type ToastTone = "error" | "success" | "busy";

export interface Toast {
  readonly id: number;
  readonly text: string;
  readonly tone?: ToastTone | undefined;
  readonly topic?: string | undefined;
}

/** How long a toast stays (ms), and how many are seen at once */
const stay = { plain: 3800, error: 6500 };
const most = 4;

const toasts = createStore<readonly Toast[]>([]);

/** One short sentence that needs no answer. It takes the place of itself and of an older one with the same `topic`. */
export function notify(text: string, tone?: ToastTone, topic?: string): void {
  const toast = { id: Date.now() + Math.random(), text, tone, topic };
  toasts.set((old) => [
    ...old
      .filter((other) => other.text !== text && (topic === undefined || other.topic !== topic))
      .slice(1 - most),
    toast,
  ]);
  setTimeout(
    () => toasts.set((old) => old.filter((other) => other !== toast)),
    tone === "error" ? stay.error : stay.plain,
  );
}

/** What is done sooner (ms) needs no words. */
const patience = 700;

/** A sentence that stays for as long as something takes. The work may say another one on its way. */
export async function notifyWhile<Result>(
  text: string,
  work: Promise<Result> | ((say: (text: string) => void) => Promise<Result>),
): Promise<Result> {
  let toast: Toast = { id: Date.now() + Math.random(), text, tone: "busy" };
  const showing = setTimeout(() => toasts.set((old) => [...old.slice(1 - most), toast]), patience);
  const say = (next: string) => {
    const before = toast;
    toast = { ...toast, text: next };
    if (toasts.get().includes(before))
      toasts.set((old) => old.map((other) => (other === before ? toast : other)));
  };
  try {
    return await (typeof work === "function" ? work(say) : work);
  } finally {
    clearTimeout(showing);
    if (toasts.get().includes(toast)) toasts.set((old) => old.filter((other) => other !== toast));
  }
}

/** The place where toasts appear: once in the page, inside its root. */
export function Toasts() {
  return <ToastList toasts={useSyncExternalStore(toasts.subscribe, toasts.get)} />;
}

export function ToastList({ toasts }: { readonly toasts: readonly Toast[] }) {
  const list = useRef<HTMLDivElement>(null);
  const newest = toasts.at(-1);
  // Shown anew for each toast, so that it lies over a dialog opened meanwhile.
  useLayoutEffect(() => {
    if (!newest) return;
    const element = list.current!;
    element.showPopover();
    return () => element.hidePopover();
  }, [newest]);
  return (
    <div className="vm3-toasts" role="status" aria-live="polite" popover="manual" ref={list}>
      {toasts.map((toast) => (
        <p key={toast.id} className={`vm3-toast ${toast.tone ?? ""}`}>
          {toast.text}
        </p>
      ))}
    </div>
  );
}

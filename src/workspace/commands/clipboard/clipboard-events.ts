import { isTextField } from "../../../base/text-field.ts";
import { isModalOpen } from "../../../kit/index.ts";
import type { Workspace } from "../../workspace.ts";
import { copy, cut, isPasteable, paste } from "./clipboard.ts";
import { type ClipboardContent, contentOfEvent } from "./system-clipboard.ts";

/** Milliseconds in which the same paste counts once: key and system menu may both send it. */
const sameAction = 400;

/** Copy, cut and paste however they are asked for: by keys, by the system's menu, by other devices. */
export function listenToClipboard(workspace: Workspace): () => void {
  let last = { stamp: "", time: Number.NEGATIVE_INFINITY };
  const handlers = {
    copy: (event: ClipboardEvent) => void copy(workspace, event),
    cut: (event: ClipboardEvent) => void cut(workspace, event),
    paste: (event: ClipboardEvent) => {
      const content = contentOfEvent(event);
      if (!isPasteable(content)) return;
      event.preventDefault();
      const stamp = stampOf(content);
      const repeated = stamp === last.stamp && event.timeStamp - last.time < sameAction;
      if (repeated) return;
      last = { stamp, time: event.timeStamp };
      void paste(workspace, content);
    },
  };
  const names = ["copy", "cut", "paste"] as const;
  const listeners = names.map((name) => (event: ClipboardEvent) => {
    if (isForDesign(workspace, event)) handlers[name](event);
  });
  for (const [place, name] of names.entries()) window.addEventListener(name, listeners[place]);
  return () => {
    for (const [place, name] of names.entries()) window.removeEventListener(name, listeners[place]);
  };
}

const stampOf = ({ types, text, mark, layers }: ClipboardContent): string =>
  [types, mark, layers.length, text.slice(0, 200)].join("|");

/** Fields, dialogs and marked text of the page have a clipboard of their own. */
const isForDesign = ({ editor }: Workspace, { target, type }: ClipboardEvent): boolean =>
  !isTextField(target) &&
  editor.state.get().dialog === null &&
  !isModalOpen() &&
  (type === "paste" || document.getSelection()?.isCollapsed !== false);

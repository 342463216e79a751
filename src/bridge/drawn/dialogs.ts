import type { DrawnAnswer, DrawnDialog } from "../records.ts";
import styles from "./dialogs.css?inline";
import { element } from "./element.ts";
import { type FolderReader, fileForm } from "./file-form.ts";

type Answer = (id: string, answer: DrawnAnswer) => void;

/**
 * Draws the host's dialogs in the page, in the page's own colours and type. While one is up, the page behind it
 * takes neither pointer nor keys.
 */
export function createDialogDrawer(answer: Answer, folders: FolderReader) {
  let shown: HTMLDialogElement | null = null;
  let host: HTMLElement | null = null;
  let before: Element | null = null;
  let dismiss: (() => void) | null = null;

  // The page has layers of its own that Escape closes. The dialog lies over all of them, wherever the focus is.
  window.addEventListener(
    "keydown",
    (event) => {
      if (!shown || event.key !== "Escape" || event.isComposing) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      const field = host?.shadowRoot?.activeElement;
      // The name of a new folder is given up first.
      if (field instanceof HTMLElement && field.matches("li input")) field.blur();
      else dismiss?.();
    },
    true,
  );

  function close(): void {
    shown?.close();
    host?.remove();
    shown = null;
    host = null;
    dismiss = null;
    if (before instanceof HTMLElement) before.focus();
    before = null;
  }

  return function show(dialog: DrawnDialog | null): void {
    if (shown) close();
    if (!dialog) return;
    before = document.activeElement;
    const done = (value: DrawnAnswer) => {
      close();
      answer(dialog.id, value);
    };
    shown = element("dialog", { "aria-labelledby": "title" });
    // The browser would cancel by itself, and only once for each click in the page.
    shown.addEventListener("cancel", (event) => event.preventDefault());
    // Keys belong to the dialog alone: shortcuts of the page must not act behind it.
    for (const type of ["keydown", "keyup", "keypress", "paste", "copy", "cut"] as const) {
      shown.addEventListener(type, (event) => event.stopPropagation());
    }
    if (dialog.kind === "lock") shown.className = "lock";
    else if (dialog.kind === "ask") {
      fillQuestion(shown, dialog, done);
      dismiss = () => done(dialog.cancelId ?? usualCancel);
    } else {
      shown.append(fileForm(dialog, folders, done));
      dismiss = () => done([]);
    }
    host = element("div");
    const root = host.attachShadow({ mode: "open" });
    root.append(element("style", {}, styles), shown);
    document.body.append(host);
    shown.showModal();
  };
}

const usualCancel = 1;

/** The button that Enter presses stands last and leads; one that neither saves nor cancels stands apart. */
function fillQuestion(
  panel: HTMLDialogElement,
  { message, detail, buttons, cancelId = usualCancel, defaultId = 0 }: DrawnDialog & { kind: "ask" },
  done: (index: number) => void,
): void {
  const others = buttons
    .map((_, index) => index)
    .filter((index) => index !== defaultId && index !== cancelId);
  const order = [...others, ...new Set([cancelId, defaultId])].filter(
    (index) => buttons[index] !== undefined,
  );
  const row = order.map((index) => {
    const kind = index === defaultId ? "primary" : index === cancelId ? "" : "apart";
    const button = element(
      "button",
      { type: "button", class: kind, autofocus: index === defaultId },
      buttons[index],
    );
    button.addEventListener("click", () => done(index));
    return button;
  });
  panel.setAttribute("role", "alertdialog");
  panel.append(
    element("h2", { id: "title" }, message),
    ...(detail ? [element("p", {}, detail)] : []),
    element("footer", {}, ...row),
  );
}

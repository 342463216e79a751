import { type KeyboardEvent, type ReactNode, useLayoutEffect, useRef } from "react";
import { IconButton } from "../commands/button.tsx";
import { useLatest } from "../feel/gesture.ts";
import { returnFocus } from "../floating/floating.tsx";
import { addLayer, isSpent } from "../floating/stack.ts";
import "./modal.css";

interface ModalProps {
  readonly title: string;
  /** A small line above the title */
  readonly eyebrow?: string | undefined;
  readonly onClose: () => void;
  readonly children: ReactNode;
  readonly wide?: boolean;
  /** Takes the whole window: what lies behind isn't drawn meanwhile. */
  readonly whole?: boolean;
  readonly className?: string;
  /** Without the line of title and cross */
  readonly bare?: boolean;
  /** The keys belong to the work in it: controls that were clicked give the focus back. */
  readonly hearsKeys?: boolean;
}

/**
 * A dialog over the whole window. Escape, a press beside it and its cross ask the owner to close it. The focus
 * stays inside: on what asks for it (`data-focus`), else on the dialog itself.
 */
export function Modal(props: ModalProps) {
  const { title, eyebrow, onClose, children, wide, whole, bare, hearsKeys, className = "" } = props;
  const backdrop = useRef<HTMLDivElement>(null);
  const dialog = useRef<HTMLElement>(null);
  const latest = useLatest(onClose);

  useLayoutEffect(() => {
    const element = backdrop.current!;
    const inside = element.contains(document.activeElement);
    const before = inside ? null : document.activeElement;
    element.showPopover();
    const enter = () => (element.querySelector<HTMLElement>("[data-focus]") ?? dialog.current!).focus();
    if (!inside) enter();
    // Beside what fills the screen, such as a film, nothing gets clicks or keys.
    const filling = document.fullscreenElement;
    if (filling && !filling.contains(element))
      void document.exitFullscreen().then(() => element.isConnected && enter());
    const leave = addLayer({ element, modal: true, close: () => latest.current() });
    return () => {
      leave();
      // It isn't hidden before it goes: the browser would keep all that lies under the pointer for good.
      // Giving the focus lays out the page: once, when all that changes with the dialog is there.
      queueMicrotask(() => returnFocus(element, before));
    };
  }, [latest]);
  useLayoutEffect(() => (whole ? coverPage() : undefined), [whole]);

  return (
    <div
      ref={backdrop}
      popover="manual"
      className="vm3-modal-backdrop"
      onPointerDown={(event) => {
        if (event.target === event.currentTarget && !isSpent(event.nativeEvent)) onClose();
      }}
      onKeyDown={keepFocus}
    >
      <section
        ref={dialog}
        className={`vm3-modal ${wide ? "wide" : ""} ${whole ? "whole" : ""} ${className}`}
        role="dialog"
        aria-modal="true"
        aria-label={title}
        data-hears-keys={hearsKeys}
        tabIndex={-1}
      >
        {!bare && (
          <header>
            <div>
              {eyebrow && <Eyebrow text={eyebrow} />}
              <h2>{title}</h2>
            </div>
            <IconButton icon="close" label="Close" onClick={onClose} />
          </header>
        )}
        {children}
      </section>
    </div>
  );
}

let covers = 0;

function coverPage(): () => void {
  const cover = (more: 1 | -1) => {
    covers += more;
    document.documentElement.toggleAttribute("data-covered", covers > 0);
  };
  cover(1);
  return () => cover(-1);
}

/** The quiet words over a dialog's title */
export const Eyebrow = ({ text }: { readonly text: string }) => (
  <small className={text === text.toUpperCase() ? "capitals" : undefined}>{text}</small>
);

const reachable =
  "button, input, select, textarea, a[href], [tabindex]:not([tabindex='-1']), [contenteditable='true']";

/** Tab goes round inside the dialog. */
function keepFocus(event: KeyboardEvent<HTMLElement>): void {
  if (event.key !== "Tab") return;
  const stops = [...event.currentTarget.querySelectorAll<HTMLElement>(reachable)].filter(
    (stop) => stop.tabIndex >= 0 && !stop.matches(":disabled") && stop.checkVisibility(),
  );
  const edge = event.shiftKey ? stops[0] : stops.at(-1);
  const active = document.activeElement;
  if (active !== edge && stops.includes(active as HTMLElement)) return;
  event.preventDefault();
  (event.shiftKey ? stops.at(-1) : stops[0])?.focus();
}

import { type ReactNode, useEffect } from "react";
import { addUnfinished } from "../../base/unfinished-work.ts";
import { dragWindow } from "../../bridge/window-frame.ts";
import { WindowButtons } from "../../commands/window/window-buttons.tsx";
import { Button, confirmAction, Eyebrow, Icon, type IconName, Modal } from "../../kit/index.ts";
import "./large-tool.css";

interface LargeToolProps {
  readonly title: string;
  readonly eyebrow: string;
  readonly icon: IconName;
  /** What is worked on, in the middle of the title bar */
  readonly subject: ReactNode;
  /** The one primary action, beside Cancel */
  readonly end: ReactNode;
  /** What is going on: "Applying to the full-size picture…" */
  readonly busy?: string | null | undefined;
  /** Left: which tool, style or scene */
  readonly which?: ReactNode;
  /** The line above the picture: how it works */
  readonly bar?: ReactNode;
  /** Right: what that line is too short for */
  readonly how?: ReactNode;
  /** Under the picture */
  readonly hint: ReactNode;
  /** The picture */
  readonly children: ReactNode;
  readonly className?: string;
  /** There is work that Cancel, Escape and the window's cross would throw away: they ask first. */
  readonly changed?: boolean;
  readonly onClose: () => void;
}

/** The frame of all tools that take the whole window. */
export function LargeTool(props: LargeToolProps) {
  const { title, eyebrow, icon, subject, end, busy, which, bar, how, hint, children } = props;
  const { className = "", changed, onClose } = props;
  useEffect(() => {
    if (!changed) return;
    return addUnfinished({
      message: `Your changes in ${title} aren't kept yet.`,
      detail: "If you leave now, they are lost.",
      ...{ goOn: `Back to ${title}`, stop: "Discard them", holdsTab: true },
    });
  }, [changed, title]);
  const cancel = async () => {
    const question = {
      title: `Leave ${title} without keeping your changes?`,
      action: "Discard",
      danger: true,
    };
    if (!changed || (await confirmAction(question))) onClose();
  };
  return (
    <Modal bare whole title={title} onClose={() => void cancel()} className={`vm3-large-tool ${className}`}>
      <header onPointerDown={(event) => isBare(event.target) && dragWindow(event.nativeEvent)}>
        <WindowButtons />
        <Icon name={icon} size={20} />
        <div>
          <Eyebrow text={eyebrow} />
          <h2>{title}</h2>
        </div>
        <p>{subject}</p>
        <div className="end">
          {busy && <span role="status">{busy}</span>}
          <Button onClick={() => void cancel()}>Cancel</Button>
          {end}
        </div>
      </header>
      {bar && <div className="bar vm3-lined-bar">{bar}</div>}
      <div className="body">
        {which && (
          <nav className="vm3-scroller" aria-label="Choices">
            {which}
          </nav>
        )}
        <main>
          <div className="room">{children}</div>
          <p>{hint}</p>
        </main>
        {how && <aside className="vm3-scroller">{how}</aside>}
      </div>
    </Modal>
  );
}

const isBare = (target: EventTarget): boolean => target instanceof Element && !target.closest("button");

interface OneOfProps {
  readonly icon: IconName;
  readonly label: string;
  readonly active: boolean;
  /** The letter that chooses it */
  readonly letter?: string | undefined;
  /** With its icon turned round */
  readonly mirrored?: boolean | undefined;
  readonly onClick: () => void;
}

/** One of several in words, in the column at the left */
export function OneOf({ icon, label, active, letter, mirrored, onClick }: OneOfProps) {
  return (
    <button
      type="button"
      className={mirrored ? "vm3-one mirrored" : "vm3-one"}
      aria-label={label}
      aria-pressed={active}
      onClick={onClick}
    >
      <Icon name={icon} size={16} />
      {label}
      {letter && <kbd>{letter}</kbd>}
    </button>
  );
}

interface TileProps {
  readonly label: string;
  readonly title?: string;
  readonly active?: boolean;
  readonly onClick: () => void;
  /** Its picture */
  readonly children: ReactNode;
}

/** One of several in pictures */
export function Tile({ label, title, active, onClick, children }: TileProps) {
  return (
    <button type="button" className="vm3-tile" title={title} aria-pressed={active} onClick={onClick}>
      {children}
      {label}
    </button>
  );
}

import { dateAndTime } from "../../base/date-and-time.ts";
import { desktop } from "../../bridge/desktop.ts";
import type { AutosaveEntry } from "../../bridge/records.ts";
import { Button, Icon, Modal } from "../../kit/index.ts";
import type { ShellDialogProps } from "../shell.ts";
import { shownTitle } from "../tabs/design-tab.ts";
import { discardCopies, restoreCopies } from "../tabs/restore.ts";
import "./welcome-back.css";

/** Offers the unsaved work of the last run. However it is left, nothing is lost but by Discard. */
export function WelcomeBack({ detail, onClose }: ShellDialogProps) {
  const entries = detail as readonly AutosaveEntry[];
  const restore = () => {
    onClose();
    void restoreCopies(entries);
  };
  const discard = async () => {
    const message = "Discard these unsaved designs for good?";
    const answer = await desktop().confirm({ message, buttons: ["Discard", "Cancel"], defaultId: 1 });
    if (answer !== 0) return;
    onClose();
    await discardCopies(entries);
  };
  return (
    <Modal title="Welcome back" eyebrow="Vemble kept these safe" onClose={restore}>
      <p>
        {entries.length === 1
          ? "Vemble closed before this design was saved. It's exactly as you left it."
          : "Vemble closed before these designs were saved. They're exactly as you left them."}
      </p>
      <ul className="vd-kept">
        {entries.map((entry) => (
          <li key={entry.id}>
            <Icon name="history" size={16} />
            <b>{shownTitle(entry.title)}</b>
            <small>{dateAndTime.format(entry.modified)}</small>
          </li>
        ))}
      </ul>
      <footer>
        <Button kind="quiet" onClick={discard}>
          Discard
        </Button>
        <span className="vm3-grow" />
        <Button kind="primary" data-focus onClick={restore}>
          {entries.length === 1 ? "Restore it" : `Restore all ${entries.length}`}
        </Button>
      </footer>
    </Modal>
  );
}

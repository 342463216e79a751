/*
 * Shows a form for a problem report with a live preview of the full text. Description, system
 * details and recent errors are joined into one string, and that same string is what gets copied,
 * saved or put into the mail. Saving is offered only if the caller passes saveText, and mail only
 * if an address was built in.
 */
import { useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { recentErrors } from "../../base/recent-errors.ts";
import { Button, Icon, Modal, notify } from "../../kit/index.ts";
import { mailLink, reportText, systemDetails } from "./report-text.ts";
import "./report-problem-dialog.css";

interface ReportProblemDialogProps {
  /** Names the studio, its version and the system */
  readonly app: string;
  /** A summary of the open design */
  readonly design?: string;
  readonly onClose: () => void;
  saveText?(name: string, text: string): Promise<unknown>;
}

/** Set when the studio is built; without it, nothing offers to write a mail. */
const supportAddress: string | undefined = import.meta.env?.VITE_SUPPORT_ADDRESS;

/**
 * Milliseconds for which the copy button says that it worked
 */
const copiedTime = 1800;

/** Puts a report together for the user to send: the page itself sends nothing. */
export function ReportProblemDialog({ app, design, onClose, saveText }: ReportProblemDialogProps) {
  const [description, setDescription] = useState("");
  // Gathered once, when the dialog opens. The details include a graphics query that creates a
  // WebGL context, too costly to repeat at each keystroke.
  const [details] = useState(() => systemDetails(app, design));
  const [copied, setCopied] = useState(false);
  // Put together at each render, so the preview follows the typing and errors recorded since then
  // are picked up.
  const report = reportText(description, details, recentErrors());
  const save = () =>
    saveText?.(fileName(new Date()), report).catch((error) =>
      notify(errorText(error, "That report couldn't be saved."), "error"),
    );
  // The mail link calls this too, because a long report is cut short in the mail and the note
  // there points to the clipboard. If the browser refuses, the copy button simply doesn't change
  // to "Copied".
  const copy = () => navigator.clipboard.writeText(report);
  const showCopied = () => {
    setCopied(true);
    setTimeout(() => setCopied(false), copiedTime);
  };
  return (
    <Modal title="Report a problem" eyebrow="Help" onClose={onClose} className="vm3-report">
      <p>
        Tell us what went wrong. The report below goes nowhere until you copy, save or email it — it holds
        your system details and recent errors, never your designs or pictures.
      </p>
      <label>
        What happened, and what did you expect?
        <textarea
          rows={4}
          data-focus
          placeholder="e.g. I pasted text from Google Docs and got two text boxes."
          value={description}
          onChange={(event) => setDescription(event.currentTarget.value)}
        />
      </label>
      <pre aria-label="Report">{report}</pre>
      <footer>
        {saveText && (
          <Button icon="save" onClick={save}>
            Save as file
          </Button>
        )}
        <Button icon="copy" onClick={() => void copy().then(showCopied, () => undefined)}>
          {copied ? "Copied" : "Copy report"}
        </Button>
        {supportAddress && (
          <a
            className="vm3-button primary"
            href={mailLink(supportAddress, app, report)}
            onClick={() => void copy().catch(() => undefined)}
          >
            <Icon name="export" size={16} />
            Email {supportAddress}
          </a>
        )}
      </footer>
    </Modal>
  );
}

/**
 * The time is UTC, cut to the minute. Colons become hyphens, since Windows doesn't allow them in
 * file names: T14:05 ends up as -14-05.
 */
const fileName = (now: Date): string =>
  `Vemble report ${now.toISOString().slice(0, 16).replace(/[:T]/g, "-")}.txt`;

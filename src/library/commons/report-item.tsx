import { type FormEvent, useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { Button, Modal, ProFooter, TextArea, TextField, Written } from "../../kit/index.ts";
import { plimsaApi } from "../../service/api/plimsa-api.ts";
import type { CommonsItem } from "../../service/api/records.ts";

const reasons = ["copyright", "inappropriate", "spam", "other"];

interface ReportItemProps {
  readonly item: CommonsItem;
  readonly onClose: () => void;
  readonly onSent: () => void;
}

/** Tells the moderators of something in the Commons. */
export function ReportItem({ item, onClose, onSent }: ReportItemProps) {
  const { notify } = useEditor();
  const [why, setWhy] = useState("copyright");
  const [note, setNote] = useState("");
  const [sending, setSending] = useState(false);
  const reason = why.trim().toLowerCase();
  const send = async (event: FormEvent) => {
    event.preventDefault();
    const report = { reason: reasons.includes(reason) ? reason : "other", note: note.trim() };
    setSending(true);
    try {
      await plimsaApi.reportVembleCommons(item.id, report);
      notify("Thanks — a moderator will take a look.");
      onSent();
    } catch (error) {
      notify(errorText(error, "That report couldn't be sent."));
      setSending(false);
    }
  };
  return (
    <Modal title="Report" eyebrow={item.title} className="vm3-report-item" onClose={onClose}>
      <form onSubmit={(event) => void send(event)}>
        <Written label="Why are you reporting this? Type: copyright, inappropriate, spam, or other">
          <TextField label="Reason" hideLabel data-focus value={why} onChange={setWhy} />
        </Written>
        <Written label="Anything we should know? (optional)">
          <TextArea label="Note" rows={3} value={note} onChange={setNote} />
        </Written>
        <ProFooter>
          <Button onClick={onClose}>Cancel</Button>
          <Button kind="primary" submit disabled={!reason || sending}>
            Send report
          </Button>
        </ProFooter>
      </form>
    </Modal>
  );
}

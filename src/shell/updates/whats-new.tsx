import { useEffect, useState } from "react";
import { Button, Modal, ProFooter } from "../../kit/index.ts";
import { openShellDialog, type ShellDialogProps } from "../shell.ts";
import "./updates.css";

const notesOf = async (version: string): Promise<readonly string[]> => {
  const answer = await fetch(`/notes/${version}.txt`);
  if (!answer.ok) return [];
  const text = await answer.text();
  return text.split("\n").flatMap((line) => line.trim() || []);
};

/** The notes of the version that `detail` names */
export function WhatsNew({ detail, onClose }: ShellDialogProps) {
  const version = String(detail);
  const [notes, setNotes] = useState<readonly string[] | null>(null);
  useEffect(() => {
    notesOf(version).then(setNotes, () => setNotes([]));
  }, [version]);
  return (
    <Modal title={`What’s new in Vemble ${version}`} eyebrow="Updated" onClose={onClose}>
      {notes?.length ? (
        <ul className="vd-whats-new">
          {notes.map((note) => (
            <li key={note}>{note}</li>
          ))}
        </ul>
      ) : (
        <p>{notes ? "Fixes and improvements." : "…"}</p>
      )}
      <ProFooter>
        {notes?.some((note) => /darkroom/i.test(note)) && (
          <Button onClick={() => openShellDialog("darkroom")}>Open the Darkroom</Button>
        )}
        <Button kind="primary" data-focus onClick={onClose}>
          Got it
        </Button>
      </ProFooter>
    </Modal>
  );
}

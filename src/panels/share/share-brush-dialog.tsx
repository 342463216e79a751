/*
 * Asks for a name, a description, tags and a licence, shows a sample stroke, and shares the brush
 * with them. `words` is the one state behind both `ShareNames` and `ShareLicence`. `useSharing`
 * runs the upload and reports `busy`, which makes the form inert and keeps the dialog from being
 * closed halfway.
 */
import { useEffect, useState } from "react";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { licenceFor } from "../../design/licences.ts";
import type { BrushPreset } from "../../design/records/index.ts";
import { Modal } from "../../kit/index.ts";
import { drawSharedBrush, type ShareWords, shareBrush } from "../../service/share.ts";
import { ShareFoot, ShareLicence, ShareNames, useSharing } from "./share-parts.tsx";
import "./share.css";

const summaries = { noderivs: "People can paint with it, with credit, but not change its settings." };

interface ShareBrushDialogProps {
  /** The brush */
  readonly detail?: unknown;
  readonly onClose: () => void;
}

/** Puts one of the user's own brushes into the Commons. */
export function ShareBrushDialog({ detail, onClose }: ShareBrushDialogProps) {
  // `detail` is untyped, so whoever opens this dialog has to pass a brush preset.
  const preset = detail as BrushPreset;
  const { images, notify } = useEditor();
  const [words, setWords] = useState<ShareWords>({
    title: preset.name,
    description: "",
    tags: "",
    licence: "free",
  });
  const [sure, setSure] = useState(false);
  const [sample, setSample] = useState<HTMLCanvasElement | null>(null);
  // If the drawing fails, the figure just stays empty and nothing is said; sharing tries it once
  // more.
  useEffect(() => void drawSharedBrush(preset, images).then(setSample, () => undefined), [preset, images]);

  const { busy, share } = useSharing("That brush couldn't be shared.", onClose);
  const submit = () => {
    // Trimmed for the check and the message, so a name of spaces alone is turned down.
    const name = words.title.trim();
    if (!name) return notify("Give your brush a name.");
    // The missing sample is drawn inside the function given to `share`, so a failure there is
    // handled as a failure to share.
    void share(
      async () => shareBrush(preset, sample ?? (await drawSharedBrush(preset, images)), words),
      `“${name}” is in the Commons under “${licenceFor(words.licence).name}”.`,
    );
  };
  // Both halves of the form get the same words and setter, so neither holds a copy that could fall
  // behind.
  const parts = { words, onChange: setWords };
  return (
    <Modal
      title="Share a brush"
      eyebrow="VEMBLE COMMONS"
      className="vm3-share-brush"
      onClose={() => busy || onClose()}
    >
      <div className="vm3-share brush" inert={busy}>
        <section>
          <figure>{sample && <img src={sample.toDataURL()} alt="Sample stroke" />}</figure>
          <ShareNames
            {...parts}
            titles={{ title: "Name" }}
            about="What it's good for, best size, tips"
            tags="ink, watercolour, texture"
          />
        </section>
        <section>
          <ShareLicence
            {...parts}
            summaries={summaries}
            confirmation="I made this brush (and any pictures in it), or I have the right to share it under this licence."
            sure={sure}
            onSure={setSure}
          />
        </section>
      </div>
      <ShareFoot
        hint="Brushes count towards your Commons sharing allowance."
        action="Share brush"
        busy={busy}
        sure={sure}
        onShare={submit}
        onClose={onClose}
      />
    </Modal>
  );
}

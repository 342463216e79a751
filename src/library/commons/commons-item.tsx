import { useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { licenceFor, licences } from "../../design/licences.ts";
import { Button, confirmAction, Modal, ProFooter, Select } from "../../kit/index.ts";
import { LicenceBadge } from "../../panels/licences/licences.tsx";
import { checkAccount } from "../../service/account.ts";
import { plimsaApi } from "../../service/api/plimsa-api.ts";
import type { CommonsItem, CommonsKind } from "../../service/api/records.ts";
import { addCommonsItem } from "./add-to-design.ts";
import { ReportItem } from "./report-item.tsx";

interface CommonsItemDialogProps {
  readonly item: CommonsItem;
  readonly moderates: boolean;
  /** It is looked at among what waits for a moderator. */
  readonly held: boolean;
  /** Null when it has left the list */
  readonly onChange: (item: CommonsItem | null) => void;
  readonly onClose: () => void;
}

const kinds: Readonly<Record<CommonsKind, { readonly eyebrow: string; readonly use: string }>> = {
  asset: { eyebrow: "COMMONS ART", use: "Add to design" },
  brush: { eyebrow: "COMMONS BRUSH", use: "Add to My brushes" },
  template: { eyebrow: "COMMONS TEMPLATE", use: "Open as a new design" },
};

const moderated = { restore: "Restored to the Commons", remove: "Removed", hold: "Held for review" } as const;

export function CommonsItemDialog({ item, moderates, held, onChange, onClose }: CommonsItemDialogProps) {
  const editor = useEditor();
  const { notify } = editor;
  const [adding, setAdding] = useState(false);
  /** One thing at a time: two changes could reach the service in another order. */
  const [busy, setBusy] = useState(false);
  const [reporting, setReporting] = useState(false);
  const { id, title, kind, mine } = item;
  const showcase = item.licence === "showcase" && !mine;

  /** Tells what went wrong, or does what follows from success. */
  async function attempt(action: Promise<unknown>, failure: string, done: () => void): Promise<void> {
    setBusy(true);
    try {
      await action;
      done();
    } catch (error) {
      notify(errorText(error, failure));
    } finally {
      setBusy(false);
    }
  }

  const use = async () => {
    setAdding(true);
    await attempt(addCommonsItem(editor, item), "That couldn't be added.", onClose);
    setAdding(false);
  };
  const change = (patch: Parameters<typeof plimsaApi.updateVembleCommons>[1]) =>
    void attempt(
      plimsaApi.updateVembleCommons(id, patch).then(onChange),
      "That change couldn't be saved.",
      () => undefined,
    );
  const leave = (text: string) => () => {
    notify(text);
    onClose();
    onChange(null);
  };
  const remove = async () => {
    const sure = await confirmAction({
      title: `Remove “${title}” from the Commons?`,
      text: "Designs that already used it keep their copy.",
      action: "Remove",
      danger: true,
    });
    if (sure)
      await attempt(
        // One less of those that she may share
        plimsaApi.deleteVembleCommons(id).then(() => void checkAccount()),
        "That couldn't be removed.",
        leave("Removed from the Commons"),
      );
  };
  const moderate = (action: keyof typeof moderated) =>
    void attempt(plimsaApi.moderateVembleCommons(id, action), "That didn't work.", leave(moderated[action]));

  return (
    <Modal title={title} eyebrow={kinds[kind].eyebrow} className="vm3-commons-item" onClose={onClose}>
      <About item={item} />
      <ProFooter lined>
        {mine ? (
          <>
            <Select
              label="Licence"
              value={item.licence}
              options={licences.map(({ code, name }) => ({ value: code, label: name }))}
              disabled={busy}
              onChange={(licence) => change({ licence })}
            />
            <Button disabled={busy} onClick={() => change({ hidden: item.status === "live" })}>
              {item.status === "live" ? "Hide from Commons" : "Show in Commons"}
            </Button>
            <Button kind="danger" disabled={busy} onClick={() => void remove()}>
              Remove
            </Button>
          </>
        ) : (
          <Button kind="quiet" icon="flag" onClick={() => setReporting(true)}>
            Report
          </Button>
        )}
        {moderates && held && (
          <>
            <Button disabled={busy} onClick={() => moderate("restore")}>
              Restore
            </Button>
            <Button kind="danger" disabled={busy} onClick={() => moderate("remove")}>
              Remove for everyone
            </Button>
          </>
        )}
        {moderates && !held && !mine && (
          <Button disabled={busy} onClick={() => moderate("hold")}>
            Hold for review
          </Button>
        )}
        <i className="vm3-grow" />
        <Button kind="primary" disabled={showcase || busy} onClick={() => void use()}>
          {showcase ? "Showcase only" : adding ? "Adding…" : kinds[kind].use}
        </Button>
      </ProFooter>
      {reporting && <ReportItem item={item} onClose={() => setReporting(false)} onSent={onClose} />}
    </Modal>
  );
}

function About({ item }: { readonly item: CommonsItem }) {
  const { id, kind, creator, description, tags, licence, width, height, uses } = item;
  const terms = licenceFor(licence);
  return (
    <div className="about">
      <img src={plimsaApi.vembleCommonsPreviewURL(id)} crossOrigin="use-credentials" alt="" />
      <div>
        <p>
          by <b>{creator.displayName}</b> @{creator.handle}
        </p>
        {description && <p>{description}</p>}
        {tags.length > 0 && <p className="tags">{tags.map((tag) => `#${tag}`).join(" ")}</p>}
        <section className="terms">
          <LicenceBadge code={licence} />
          <div>
            <b>{terms.name}</b>
            <p>{terms.summary}</p>
            <ul>
              <li>
                {terms.credit
                  ? "✓ Credit the artist (Vemble adds it to your credits for you)"
                  : "No credit needed (it's still kind)"}
              </li>
              <li>
                {terms.commercial
                  ? "✓ Fine for things you sell or promote"
                  : "✗ Not for selling or paid promotion"}
              </li>
              <li>{terms.modify ? "✓ You can recolour and change it" : "✗ Keep it as it is"}</li>
            </ul>
          </div>
        </section>
        <small>
          {kind === "brush" ? "Brush" : `${width} × ${height}`} · used by {uses}{" "}
          {uses === 1 ? "person" : "people"}
        </small>
      </div>
    </div>
  );
}

import { useEffect, useMemo, useState } from "react";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { type ArtSource, listArtSources, seenArtboards } from "../../design/art-origins.ts";
import { withClipped } from "../../design/clipping-sets.ts";
import { layersOnPage } from "../../design/joined-pages.ts";
import { licenceFor } from "../../design/licences.ts";
import { findLayers, withDescendants } from "../../design/operations/find.ts";
import type { Artboard, Design } from "../../design/records/index.ts";
import { Modal, SegmentedControl } from "../../kit/index.ts";
import { renderSelectionTrimmed, renderThumbnail } from "../../render/artboard/ready-renders.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import {
  type ShareWords,
  shareArt,
  shareTemplate,
  stripNonRedistributablePhotos,
} from "../../service/share.ts";
import { ShareFoot, ShareLicence, ShareNames, useSharing } from "./share-parts.tsx";
import "./share.css";

type What = "selection" | "board" | "template";

/** Puts art, an artboard or a whole design into the Commons. */
export function ShareToCommonsDialog({ onClose }: { readonly onClose: () => void }) {
  const { images, notify } = useEditor();
  const doc = useEditorState((state) => state.doc);
  const designTitle = useEditorState((state) => state.title);
  const selection = useEditorState((state) => state.sel);
  const board = doc.artboards.find(({ id }) => id === selection.boardID) ?? doc.artboards[0];
  const here = findLayers(board.layers, selection.ids).map(({ id }) => id);
  const selected = withClipped(board.layers, here);
  const [what, setWhat] = useState<What>(selected.length ? "selection" : "board");
  const [words, setWords] = useState<ShareWords>({
    title: selected.length ? "" : designTitle,
    description: "",
    tags: "",
    licence: "credit",
  });
  const [sure, setSure] = useState(false);
  const preview = usePreview(doc, board, what === "selection" ? selected : null, what === "template", images);

  const blocked = artIn(doc, board.id, what, selected).filter(({ redistribute }) => !redistribute);
  const warning = warningOf(blocked, what === "template");

  const { busy, share } = useSharing("That couldn't be shared.", onClose);
  const submit = () => {
    if (!words.title.trim()) return notify("Give it a title.");
    if (!sure) return notify("Tick the box to confirm you made it or may share it.");
    if (warning && what !== "template") return notify(warning);
    void share(
      () =>
        what === "template"
          ? shareTemplate(doc, board, images, words)
          : shareArt(doc, board, what === "selection" ? selected : [], images, words),
      `Shared to the Commons under “${licenceFor(words.licence).name}”.`,
    );
  };

  const parts = { words, onChange: setWords };
  return (
    <Modal
      wide
      title="Share to the Commons"
      eyebrow="VEMBLE COMMONS"
      className="high"
      onClose={() => busy || onClose()}
    >
      <div className="vm3-share" inert={busy}>
        <section>
          <SegmentedControl<What>
            label="Share"
            radio
            value={what}
            options={[
              ...(selected.length ? ([{ value: "selection", label: "Selected art" }] as const) : []),
              { value: "board", label: "This artboard" },
              { value: "template", label: "Whole design as a template" },
            ]}
            onChange={setWhat}
          />
          <figure>{preview ? <img src={preview} alt="What you're sharing" /> : "Preparing preview…"}</figure>
          {warning && <p>{warning}</p>}
        </section>
        <section>
          <ShareNames
            {...parts}
            titles={{ title: "Title", placeholder: "Moth & moon sticker" }}
            about="What it's for, how to use it"
            tags="cosy, fantasy, frame"
          />
          <ShareLicence
            {...parts}
            confirmation="I made this, or I have the right to share it under this licence. It follows Plimsa's community guidelines."
            sure={sure}
            onSure={setSure}
          />
        </section>
      </div>
      <ShareFoot
        hint="Anyone on Plimsa can find it. You can change the licence, hide it or remove it any time."
        action="Share"
        busy={busy}
        sure={sure}
        onShare={submit}
        onClose={onClose}
      />
    </Modal>
  );
}

/** The licensed art in what will be shared: a template has the hidden layers too, a picture doesn't. */
function artIn(doc: Design, boardID: string, what: What, selected: readonly string[]): ArtSource[] {
  if (what === "template")
    return listArtSources(
      doc,
      doc.artboards.flatMap(({ layers }) => layers),
    );
  const artboards = seenArtboards(doc.artboards);
  const page = artboards.find(({ id }) => id === boardID)!;
  const shown =
    what === "selection"
      ? findLayers(page.layers, withDescendants(page.layers, selected))
      : layersOnPage(page, artboards);
  return listArtSources({ ...doc, artboards }, shown);
}

/** What will be shared, as a picture; a newer one wins. */
function usePreview(
  doc: Design,
  board: Artboard,
  layerIDs: readonly string[] | null,
  stripped: boolean,
  images: ImageCache,
): string | null {
  const [preview, setPreview] = useState<string | null>(null);
  const ids = layerIDs?.join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the ids say what the list holds
  const draw = useMemo(
    () => async () => {
      if (layerIDs) return (await renderSelectionTrimmed(doc, board, layerIDs, images)).toDataURL();
      if (!stripped) return renderThumbnail(doc, images, 900, board);
      const everything = doc.artboards.map(({ id }) => id);
      const others = stripNonRedistributablePhotos(doc, everything).doc;
      return renderThumbnail(
        others,
        images,
        900,
        others.artboards.find(({ id }) => id === board.id),
      );
    },
    [doc, board, ids, stripped, images],
  );
  useEffect(() => {
    let newest = true;
    draw().then(
      (picture) => newest && setPreview(picture),
      () => undefined,
    );
    return () => {
      newest = false;
    };
  }, [draw]);
  return preview;
}

function warningOf(blocked: readonly ArtSource[], asTemplate: boolean): string {
  const count = blocked.length;
  if (!count) return "";
  const one = count === 1;
  if (asTemplate) {
    const end = one ? "it becomes an empty frame" : "they become empty frames";
    return `${count} ${one ? "photo" : "photos"} can't be re-shared (Pexels or the artist's licence), so ${end} in the template.`;
  }
  const providers = blocked.map(({ provider }) => (provider === "pexels" ? "Pexels" : "Commons")).join(", ");
  return `This includes ${one ? "a photo" : "photos"} you don't have the right to re-share as art (${providers}). Share it as a template instead, or remove ${one ? "it" : "them"}.`;
}

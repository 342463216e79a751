/*
 * Shows one of two lists of brushes as a grid of sample strokes and acts on the brush in hand.
 * That brush comes from the editor's brushID option, which picking, importing and deleting change;
 * the grid, the credit line and the buttons follow from it. The only state kept here is which
 * shelf the user last looked at. Making, remixing and sharing are handed to dialogs opened by id.
 */
import { useMemo, useRef, useState } from "react";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { brushPresets } from "../../design/brushes/brush-presets.ts";
import { licenceFor } from "../../design/licences.ts";
import type { BrushPreset } from "../../design/records/index.ts";
import { importBrushFile } from "../../formats/brushes/brush-files.ts";
import { Button, confirmAction, FileInput, IconButton, SegmentedControl } from "../../kit/index.ts";
import { LookGrid } from "../../pickers/parts/look-grid.tsx";
import { brushOf, deleteMyBrush, saveMyBrush, useMyBrushes } from "../../store/brush-library.ts";
import { drawBrushSample, inkOf, stripSize } from "./brush-sample.ts";
import "./brushes.css";

const accepted = ".vemblebrush,.json,.brush,.brushset,image/png,image/jpeg,image/webp";

type Shelf = "vemble" | "mine";

/** The built-in brushes and the user's own, each with a stroke of it */
export function BrushShelf() {
  const editor = useEditor();
  const mine = useMyBrushes();
  const brushID = useEditorState((state) => state.options.brushID);
  const ink = useEditorState((state) => inkOf(state.options.fill));
  const active = brushOf(brushID);
  // Compares by reference, so it is true only if brushOf returns the very object that stands in
  // the list. The delete button and the "Edit" wording depend on it.
  const own = mine.includes(active);
  // The shelf of the brush in hand, until the user looks at the other one.
  const [looked, setLooked] = useState<{ readonly shelf: Shelf; readonly brushID: string } | null>(null);
  // The user's choice of shelf counts only while the brush it was made with is still in hand. If
  // they look at "mine" while holding a built-in brush and then pick another brush, the ids differ
  // and the shelf follows the new brush. No effect is needed to reset the state.
  const shelf = looked?.brushID === active.id ? looked.shelf : own ? "mine" : "vemble";
  const brushes = shelf === "mine" ? mine : brushPresets;
  // The list is rebuilt when the brushes or the ink change, not when another brush is picked, so a
  // pick passes the grid the same looks as before.
  const looks = useMemo(
    () =>
      brushes.map((preset) => ({
        id: preset.id,
        name: preset.name + (preset.credit ? ` · @${preset.credit.handle}` : ""),
        title: titleOf(preset),
        // Handed over as a function, so building the list draws nothing yet.
        draw: () => drawBrushSample(preset, ink, editor.images),
      })),
    [brushes, ink, editor],
  );
  const pick = (id: string) => editor.setOption("brushID", id);

  // Works on the brush that was active at the click, even if another is picked while the
  // confirmation is open.
  const remove = async () => {
    const sure = await confirmAction({
      title: `Delete “${active.name}” from My brushes?`,
      text: "Strokes already painted with it keep their look.",
      action: "Delete",
      danger: true,
    });
    if (!sure) return;
    await deleteMyBrush(active.id);
    // Reads the state afresh, because the option may have changed during the two waits. Only if it
    // still names the deleted brush does it fall back to "b-ink"; a newer pick is left alone.
    if (editor.state.get().options.brushID === active.id) pick("b-ink");
  };

  return (
    <div className="vm3-brush-shelf">
      <SegmentedControl
        label="Brush shelf"
        value={shelf}
        options={[
          { value: "vemble", label: `Vemble (${brushPresets.length})` },
          { value: "mine", label: `My brushes (${mine.length})` },
        ]}
        onChange={(next) => setLooked({ shelf: next, brushID: active.id })}
      />
      {brushes.length > 0 ? (
        <LookGrid label="Brushes" looks={looks} size={stripSize} active={active.id} onPick={pick} />
      ) : (
        <p className="vm3-hint">Brushes you make, import or take from the Commons live here.</p>
      )}
      {active.credit && (
        <p className="vm3-hint">
          {`“${active.credit.title}” by @${active.credit.handle} · ${licenceFor(active.credit.licence).name}`}
          {licenceFor(active.credit.licence).credit &&
            " — Vemble adds the credit to designs you paint with it."}
        </p>
      )}
      <div className="vm3-chips wrap">
        <Button kind="quiet" icon="plus" onClick={() => editor.openDialog("brush-maker")}>
          Make a brush
        </Button>
        <Button
          kind="quiet"
          disabled={active.locked}
          title={active.locked ? "The artist asked for this brush to be used as-is" : undefined}
          onClick={() => editor.openDialog("brush-maker", active)}
        >
          {own ? "Edit" : "Remix this one"}
        </Button>
        <ImportBrushes />
        {own && !active.credit && editor.requests.hasDialog?.("share-brush") && (
          <Button kind="quiet" icon="share" onClick={() => editor.openDialog("share-brush", active)}>
            Share
          </Button>
        )}
        {own && <IconButton small icon="trash" label="Delete this brush" onClick={() => void remove()} />}
      </div>
    </div>
  );
}

function titleOf({ name, credit }: BrushPreset): string {
  return credit ? `${name} · by @${credit.handle} · ${licenceFor(credit.licence).name}` : name;
}

function ImportBrushes() {
  const editor = useEditor();
  const chooser = useRef<HTMLInputElement>(null);
  // Imports a file, which may hold several brushes, and puts the last of them in hand. It relies
  // on importBrushFile giving at least one preset when it doesn't throw.
  const take = async (file: File) => {
    try {
      const added = await importBrushFile(file);
      // Saves one after another. If one fails, those before it stay saved, the rest are skipped,
      // and the tool and brush in hand don't change.
      for (const preset of added) await saveMyBrush(preset);
      const last = added.at(-1)!;
      editor.setTool("brush");
      editor.setOption("brushID", last.id);
      editor.notify(
        added.length === 1
          ? `Added “${last.name}” to My brushes`
          : `Added ${added.length} brushes to My brushes`,
      );
    } catch (error) {
      // Prefers the error's own message; an empty message, or a thrown value that isn't an Error,
      // gives the fixed sentence.
      editor.notify((error instanceof Error && error.message) || "That brush couldn't be imported.");
    }
  };
  return (
    <>
      <Button
        kind="quiet"
        icon="upload"
        title="A .vemblebrush, a PNG tip, or a Procreate .brush / .brushset"
        onClick={() => chooser.current!.click()}
      >
        Import
      </Button>
      <FileInput ref={chooser} hidden accept={accepted} onFiles={([file]) => void take(file)} />
    </>
  );
}

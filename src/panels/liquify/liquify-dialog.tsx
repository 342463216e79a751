/*
 * Lets the user bend a picture with brushes and hands the resulting field to the caller on OK. A
 * preview is loaded for the picture, and strokes on the stage go to its press, move and release;
 * it paints its own canvases, so no pixels pass through React state. Edits other than moves go
 * through one gate, which holds them back while the preview loads or the result is applied, and
 * then reads whether there is something to undo.
 */
import { Fragment, useEffect, useState } from "react";
import { keysText } from "../../base/platform.ts";
import { Button, CheckBox, type IconName, ProSlider } from "../../kit/index.ts";
import { type LiquifyTool, worksStill } from "../../photo/liquify/liquify-field.ts";
import type { BendDialogProps } from "../large-tool/bend-dialog.ts";
import { BrushStage, Sheet } from "../large-tool/brush-stage.tsx";
import { LargeTool, OneOf } from "../large-tool/large-tool.tsx";
import { useToolKeys } from "../large-tool/tool-keys.ts";
import { type LiquifyPreview, loadLiquifyPreview } from "./liquify-preview.ts";

/**
 * A tool without a letter, such as twirlLeft, gets no key here and is chosen by its button.
 */
interface ToolRow {
  readonly id: LiquifyTool;
  readonly label: string;
  readonly icon: IconName;
  readonly letter?: string;
}

/** Lines stand between the groups. */
const tools: readonly (readonly ToolRow[])[] = [
  [
    { id: "warp", label: "Forward warp", icon: "warp", letter: "W" },
    { id: "reconstruct", label: "Reconstruct", icon: "restore", letter: "R" },
    { id: "smooth", label: "Smooth", icon: "smooth", letter: "E" },
  ],
  [
    { id: "twirl", label: "Twirl right", icon: "twirl", letter: "C" },
    { id: "twirlLeft", label: "Twirl left", icon: "twirl" },
    { id: "pucker", label: "Pucker", icon: "pucker", letter: "S" },
    { id: "bloat", label: "Bloat", icon: "bloat", letter: "B" },
    { id: "push", label: "Push left", icon: "wave", letter: "O" },
  ],
  [
    { id: "freeze", label: "Freeze mask", icon: "freeze", letter: "F" },
    { id: "thaw", label: "Thaw mask", icon: "eraser", letter: "D" },
  ],
];

export function LiquifyDialog({ name, page, picture, onApply, onClose }: BendDialogProps) {
  const [preview, setPreview] = useState<LiquifyPreview | null>(null);
  const [tool, setTool] = useState<LiquifyTool>("warp");
  // Counted in cells of the preview's field, not in pixels of the picture. The value here only
  // serves until the preview is loaded.
  const [size, setSize] = useState(100);
  const [pressure, setPressure] = useState(50);
  const [rate, setRate] = useState(60);
  const [mesh, setMesh] = useState(false);
  const [frozen, setFrozen] = useState(true);
  const [canUndo, setCanUndo] = useState(false);
  const [applying, setApplying] = useState(false);

  // Loading takes a while, and the picture can change or the dialog close before it ends. The
  // cleanup marks this load as outdated, so that a late result can't replace the preview of a
  // newer picture.
  useEffect(() => {
    let open = true;
    if (picture)
      void loadLiquifyPreview(picture).then((loaded) => {
        if (!open) return;
        setPreview(loaded);
        // The first brush is a ninth of the field's longer side: 960 cells give 107.
        setSize(Math.round(loaded.largest / 9));
      });
    return () => {
      open = false;
    };
  }, [picture]);
  // The preview is among the dependencies so that a newly loaded one is told the current state of
  // both check boxes.
  useEffect(() => preview?.show({ mesh, frozen }), [preview, mesh, frozen]);

  // Until the preview is there, the current size is the limit. The floor of 4 keeps the maximum
  // from falling below the minimum of the slider when the picture is tiny.
  const largest = Math.max(4, preview?.largest ?? size);
  // The field is changed in place, which React can't notice, so its undo flag is copied into state
  // after each piece of work.
  const act = (work: (preview: LiquifyPreview) => void) => {
    if (!preview || applying) return;
    work(preview);
    setCanUndo(preview.field.canUndo);
  };
  const undo = () => act((shown) => shown.undo());
  // Letters are stored in lower case; a tool without one yields an empty array, which flatMap
  // drops.
  useToolKeys({
    letters: Object.fromEntries(
      tools.flat().flatMap(({ id, letter }) => (letter ? [[letter.toLowerCase(), () => setTool(id)]] : [])),
    ),
    size: { value: size, min: 4, max: largest, set: setSize },
    undo,
  });

  const apply = async () => {
    // A field that reports itself still is not applied: OK then closes without calling onApply.
    if (!preview || preview.field.isStill) return onClose();
    // Set before the wait, so that strokes, undo and a second OK are held back while the caller
    // works with the field.
    setApplying(true);
    await onApply(preview.field);
    onClose();
  };

  // The stage takes the brush as a share of the field's width: 100 cells of 960 are about 0.104.
  // Moves go straight to the preview, sparing a state update for each pointer event. Where a tool
  // has no rate, an empty span stands in the slider's place. Both twirls share one icon, mirrored
  // for the left one.
  return (
    <LargeTool
      title="Liquify"
      eyebrow="Push, swirl, pinch and puff"
      icon="warp"
      changed={canUndo}
      onClose={onClose}
      busy={applying ? "Applying to the full-size picture…" : preview ? null : "Getting the picture ready…"}
      subject={
        <>
          <b>{name}</b>
          {picture && ` · ${picture.width} × ${picture.height}`}
        </>
      }
      end={
        <Button kind="primary" disabled={!preview || applying} onClick={() => void apply()}>
          OK
        </Button>
      }
      which={tools.map((group, place) => (
        <Fragment key={group[0].id}>
          {place > 0 && <hr />}
          {group.map(({ id, label, icon, letter }) => (
            <OneOf
              key={id}
              icon={icon}
              label={label}
              letter={letter}
              mirrored={id === "twirlLeft"}
              active={id === tool}
              onClick={() => setTool(id)}
            />
          ))}
        </Fragment>
      ))}
      bar={
        <>
          <ProSlider label="Brush size" value={size} min={4} max={largest} onChange={setSize} />
          <ProSlider label="Pressure" value={pressure} min={1} max={100} onChange={setPressure} />
          {worksStill(tool) ? (
            <ProSlider label="Rate" value={rate} min={1} max={100} onChange={setRate} />
          ) : (
            <span className="vm3-slider" />
          )}
          <CheckBox label="Show mesh" checked={mesh} onChange={setMesh} />
          <CheckBox label="Show frozen areas" checked={frozen} onChange={setFrozen} />
          <div className="back">
            <Button kind="quiet" icon="undo" disabled={!canUndo} onClick={undo}>
              Undo stroke
            </Button>
            <Button kind="quiet" onClick={() => act((shown) => shown.relax())}>
              Reconstruct ½
            </Button>
            <Button kind="quiet" onClick={() => act((shown) => shown.clear())}>
              Restore all
            </Button>
          </div>
        </>
      }
      hint={`W warp · R reconstruct · C twirl · S pucker · B bloat · F freeze · [ ] brush size · ${keysText("⌘Z")} undoes a stroke. Hold still with twirl, pucker or bloat to keep going.`}
    >
      {preview && (
        <BrushStage
          label="Picture"
          ratio={preview.canvas.width / preview.canvas.height}
          size={size / preview.field.w}
          ground={page}
          onStart={(at) => act((shown) => shown.press(tool, { size, pressure, rate }, at))}
          onMove={preview.move}
          onEnd={() => act((shown) => shown.release())}
        >
          <Sheet canvas={preview.canvas} />
          <Sheet canvas={preview.marks} />
        </BrushStage>
      )}
    </LargeTool>
  );
}

/*
 * Starts the removal of a picture's background and offers to refine or undo it. The work itself is
 * done by a request that the editor may or may not have; without it nothing is drawn. Slider
 * changes go into local state and start one run after a pause, whereas the button starts a run at
 * once with the same settings. Whether the sliders and brushes show depends on the selected layer
 * in the editor's state, not on what was pressed here.
 */
import { useEffect, useRef, useState } from "react";
import { singleLayer } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import { Button, Slider } from "../../kit/index.ts";
import { hasBackgroundRemoval, withoutBackgroundRemovalMask } from "../../photo/cut-out/background-mask.ts";
import { type BackgroundRefine, backgroundRefineDefaults } from "../../photo/cut-out/matte.ts";
import { signedText } from "../../pickers/parts/texts.ts";

/**
 * Key, label and lowest value; the key has to be a field of BackgroundRefine. Only a range that
 * starts below zero gets a centre at 0 and signed numbers.
 */
const sliders = [
  ["smooth", "Smooth", 0],
  ["detail", "Detail (hair & fur)", 0],
  ["feather", "Feather", 0],
  ["shift", "Shift edge", -100],
] as const;

/** Milliseconds without a change until the edge is worked out anew */
const rest = 220;

/** Takes away what lies around the subject of the selected picture, and refines the cut. */
export function BackgroundSection() {
  const editor = useEditor();
  // False unless exactly one layer is selected, so the refining controls vanish with a selection
  // of several.
  const isRemoved = useEditorState((state) => {
    const layer = singleLayer(state);
    return layer !== null && hasBackgroundRemoval(layer);
  });
  // Lives in this component and isn't read back from the layer, so the sliders show what was last
  // set here.
  const [refine, setRefine] = useState<BackgroundRefine>(backgroundRefineDefaults);
  // A count and not a flag, because the sliders stay usable during a run. If a second run starts
  // before the first ends, it goes 1, 2, 1, 0, and the button stays disabled until both are done.
  const [busy, setBusy] = useState(0);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const { removeBackground } = editor.requests;
  // Stands after the hooks, which React needs in the same order at each render.
  if (!removeBackground) return null;

  const remove = async (settings: BackgroundRefine) => {
    setBusy((count) => count + 1);
    // Counts down after a failure too; otherwise the button would stay disabled.
    await removeBackground(settings).finally(() => setBusy((count) => count - 1));
  };
  const change = (patch: Partial<BackgroundRefine>) => {
    const next = { ...refine, ...patch };
    setRefine(next);
    clearTimeout(timer.current);
    // Changes at 0, 100 and 200 ms lead to a single run at 420 ms, with the settings of the last
    // one.
    timer.current = setTimeout(() => void remove(next), rest);
  };
  const bringBack = () => {
    // A run still waiting for its pause would otherwise cut the background out again just after it
    // came back.
    clearTimeout(timer.current);
    const { doc, sel } = editor.state.get();
    editor.commit(updateLayers(doc, sel.boardID, sel.ids, withoutBackgroundRemovalMask));
  };
  return (
    <section className="vm3-section open">
      <header>
        <b>Background</b>
        {isRemoved && (
          <div className="vm3-section-actions">
            <Button kind="quiet" className="vm3-reset" onClick={bringBack}>
              Bring it back
            </Button>
          </div>
        )}
      </header>
      <Button className="vm3-cut-out" icon="persona-photo" disabled={busy > 0} onClick={() => remove(refine)}>
        {busy ? "Finding the subject…" : isRemoved ? "Remove background again" : "Remove background"}
      </Button>
      {isRemoved && (
        <>
          {sliders.map(([key, label, min]) => (
            <Slider
              key={key}
              label={label}
              min={min}
              max={100}
              {...(min < 0 && { centre: 0, format: signedText })}
              reset={backgroundRefineDefaults[key]}
              value={refine[key]}
              onChange={(value) => change({ [key]: value })}
            />
          ))}
          <div className="vm3-chips">
            <Button kind="quiet" icon="restore" onClick={() => editor.setTool("mask-restore")}>
              Paint back
            </Button>
            <Button kind="quiet" icon="eraser" onClick={() => editor.setTool("mask-erase")}>
              Paint away
            </Button>
          </div>
          <p className="vm3-hint">
            The cut is a layer mask — paint back anything it missed (X flips the brush, [ ] sizes it).
          </p>
        </>
      )}
    </section>
  );
}

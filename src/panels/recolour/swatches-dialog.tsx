import { useMemo, useState } from "react";
import { parseHexColour, rgbToHex } from "../../base/colour.ts";
import { newID } from "../../base/id.ts";
import { applyColour, coloured, shownColour } from "../../canvas/editor/colours.ts";
import type { Editor } from "../../canvas/editor/editor.ts";
import { selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { collectDesignColours, recolourDesign } from "../../design/recolour/recolour-design.ts";
import type { Design, Swatch } from "../../design/records/index.ts";
import {
  cmykToRgb,
  formatCmyk,
  hexToCmyk,
  type PrintCondition,
  printConditionById,
} from "../../formats/print-colour/index.ts";
import { Button, CheckBox, ColourField, chipStyle, Modal, NumberField, TextField } from "../../kit/index.ts";
import { Part } from "../../pickers/parts/part.tsx";
import { type Steps, useSteps } from "../inspector/steps.ts";
import "./recolour.css";

const none: readonly Swatch[] = [];
const mostListed = 24;
const inks = ["C", "M", "Y", "K"] as const;

/** The design's named colours, those that all art follows, and the inks of its print */
export function SwatchesDialog({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  const steps = useSteps();
  const doc = useEditorState((state) => state.doc);
  const swatches = doc.colorSwatches ?? none;
  const [selectedID, select] = useState<string | null>(null);
  const selected = swatches.find(({ id }) => id === selectedID);
  const used = useMemo(() => collectDesignColours(doc, { backgrounds: true }).slice(0, mostListed), [doc]);

  const add = (...colours: readonly string[]) => {
    const added = colours.map((color) => ({ id: newID(), name: color.toUpperCase(), color, global: false }));
    steps.change((now) => ({ ...now, colorSwatches: [...(now.colorSwatches ?? []), ...added] }));
    return added[0]?.id ?? null;
  };
  const missing = used.flatMap(({ color }) =>
    swatches.some((swatch) => swatch.color === color) ? [] : color,
  );

  return (
    <Modal
      title="Swatches"
      eyebrow="Global colours and spot inks"
      className="vm3-named-colours vm3-beside"
      onClose={onClose}
    >
      <div className="vm3-named-colours-body">
        <div>
          <div className="vm3-named-grid" data-arrows>
            {swatches.map(({ id, name, color, global, spot }) => (
              <button
                type="button"
                key={id}
                style={chipStyle(color)}
                title={name + (global ? " · global" : "") + (spot ? " · spot" : "")}
                aria-label={name}
                aria-pressed={id === selectedID}
                onClick={() => select(id)}
                onDoubleClick={() => paintSelection(editor, "fill", color)}
              >
                {spot ? "S" : global ? "G" : ""}
              </button>
            ))}
            <button
              type="button"
              className="add"
              title="Add the current fill colour"
              aria-label="Add the current fill colour"
              onClick={() =>
                select(add(parseHexColour(shownColour(editor.state.get(), "fill")) ?? "#000000"))
              }
            >
              +
            </button>
          </div>
          {used.length > 0 && (
            <Part title="Colours in this design">
              <div className="vm3-named-grid small" data-arrows>
                {used.map(({ color, count }) => (
                  <button
                    type="button"
                    key={color}
                    style={chipStyle(color)}
                    title={`${color} · used ${count}×`}
                    aria-label={`Add ${color}`}
                    onClick={() => select(add(color))}
                  />
                ))}
              </div>
              <div className="vm3-chips">
                <Button kind="quiet" icon="plus" disabled={!missing.length} onClick={() => add(...missing)}>
                  Add all the design's colours
                </Button>
              </div>
            </Part>
          )}
        </div>
        {selected ? (
          <SwatchEditor
            key={selected.id}
            swatch={selected}
            condition={printConditionById(doc.printProfile)}
            steps={steps}
          />
        ) : (
          <p className="vm3-hint">
            Add a swatch with + (it takes the current fill colour), or click one of the design's colours.
            Double-click a swatch to fill the selection with it.
          </p>
        )}
      </div>
    </Modal>
  );
}

interface SwatchEditorProps {
  readonly swatch: Swatch;
  readonly condition: PrintCondition;
  readonly steps: Steps;
}

function SwatchEditor({ swatch, condition, steps: { change, gesture } }: SwatchEditorProps) {
  const editor = useEditor();
  const { id, name, color, global = false, spot } = swatch;
  const separation = useMemo(() => hexToCmyk(color, condition), [color, condition]);
  const set = (patch: Partial<{ [Key in keyof Swatch]: Swatch[Key] | undefined }>) =>
    change((doc) => withSwatch(doc, id, patch));
  const setColour = (next: string) =>
    set({ color: next, ...(spot && { spot: { cmyk: hexToCmyk(next, condition).cmyk } }) });
  return (
    <div className="vm3-swatch-editor">
      <TextField
        label="Name"
        placeholder="e.g. PANTONE 185 C or Brand pink"
        whenLeft
        value={name}
        onChange={(next) => set({ name: next })}
      />
      <ColourField label="Colour" value={color} onChange={setColour} {...gesture} />
      <p className="vm3-hint">
        {`CMYK on ${condition.name.toLowerCase()}: ${formatCmyk(spot?.cmyk ?? separation.cmyk)}`}
        {!separation.inGamut && " · outside what this paper can print"}
      </p>
      <CheckBox
        label="Global — edit this swatch and everything painted with it changes too"
        checked={global}
        onChange={(on) => set({ global: on })}
      />
      <CheckBox
        label="Spot colour — prints as its own ink (Pantone and other mixed inks) in a Print PDF"
        checked={spot !== undefined}
        onChange={(on) => set({ spot: on ? { cmyk: separation.cmyk } : undefined })}
      />
      {spot && (
        <>
          <div className="vm3-inks">
            {inks.map((ink, place) => (
              <NumberField
                key={ink}
                label={ink}
                min={0}
                max={100}
                suffix="%"
                value={Math.round(spot.cmyk[place] * 100)}
                onChange={(value) =>
                  set({ spot: { cmyk: spot.cmyk.with(place, value / 100) as unknown as typeof spot.cmyk } })
                }
                {...gesture}
              />
            ))}
          </div>
          <div className="vm3-chips">
            <Button
              kind="quiet"
              title="Use the CMYK mix as the screen colour"
              onClick={() => set({ color: rgbToHex(...cmykToRgb(spot.cmyk, condition)) })}
            >
              Preview the mix
            </Button>
          </div>
          <p className="vm3-hint">
            Type the ink's exact name as your printer knows it (for example “PANTONE 7621 C”). The CMYK mix is
            what shows if the printer doesn't run that ink.
          </p>
        </>
      )}
      <div className="vm3-chips">
        <Button kind="quiet" onClick={() => paintSelection(editor, "fill", color)}>
          Fill selection
        </Button>
        <Button kind="quiet" onClick={() => paintSelection(editor, "stroke", color)}>
          Stroke selection
        </Button>
        <Button kind="quiet" icon="trash" onClick={() => change((doc) => withoutSwatch(doc, id))}>
          Delete swatch
        </Button>
      </div>
    </div>
  );
}

/** Also with the brush in hand, whose colour it would be otherwise */
function paintSelection(editor: Editor, slot: "fill" | "stroke", colour: string): void {
  const state = editor.state.get();
  const painted = coloured(editor, slot, colour);
  if (selectedLayers(state).length && painted !== state.doc) editor.commit(painted);
  else applyColour(editor, slot, colour);
}

/**
 * The design with the swatch changed, and with a global one or an ink all that is painted with it. A drag gives the
 * design that it began with each time: colours that the drag only passes by stay as they are.
 */
function withSwatch(
  doc: Design,
  id: string,
  patch: Partial<{ [Key in keyof Swatch]: Swatch[Key] | undefined }>,
): Design {
  const before = doc.colorSwatches?.find((swatch) => swatch.id === id);
  if (!before) return doc;
  const after = { ...before, ...patch } as Swatch;
  const changed = {
    ...doc,
    colorSwatches: doc.colorSwatches!.map((swatch) => (swatch.id === id ? after : swatch)),
  };
  // What an ink prints is known by its colour: left behind, it would lose its plate.
  const isLed = before.global || (before.spot && after.spot);
  if (!isLed || after.color === before.color) return changed;
  return recolourDesign(changed, { [before.color]: after.color }, { backgrounds: true });
}

const withoutSwatch = (doc: Design, id: string): Design => ({
  ...doc,
  colorSwatches: doc.colorSwatches?.filter((swatch) => swatch.id !== id) ?? [],
});

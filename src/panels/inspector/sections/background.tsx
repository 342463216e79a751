/*
 * Edits the background of the active artboard: a plain colour, a gradient of two colours, or none
 * when transparent. The board stores a gradient as flat fields, so the component assembles a
 * gradient for the fill editor and takes the edited one apart again on the way back. Two buttons
 * go further, through pure functions that take a design and return one: the first copies these
 * fields to other pages, the second puts a leather layer behind the art.
 */
import { patchRecord } from "../../../base/patch-record.ts";
import { activeBoard } from "../../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import { syncActiveArtboard } from "../../../design/document.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { childLayers } from "../../../design/layer-tree.ts";
import { insertLayers, updateLayers } from "../../../design/operations/layers.ts";
import { ownPages } from "../../../design/own-pages.ts";
import type { Artboard, Design, Gradient } from "../../../design/records/index.ts";
import { Button, CheckBox } from "../../../kit/index.ts";
import { FillEditor } from "../../../pickers/fill-editor/fill-editor.tsx";
import { defaultBevel } from "../../../render/effects/bevel-options.ts";
import { embossPresets } from "../../../render/effects/emboss-presets.ts";
import type { InspectorSection } from "../section.ts";
import { useSteps } from "../steps.ts";
import { patchArtboard } from "../tables.ts";

export const backgroundSection: InspectorSection = {
  id: "background",
  title: "Background",
  shows: ({ lead }) => !lead,
  Body: Background,
};

/**
 * This list serves both for reading the board and for copying a background to other pages. Its
 * order has to match the destructuring in the component, because the values are picked up by
 * position and the cast there hides a mismatch from the type checker.
 */
const fields = [
  "background",
  "backgroundAlt",
  "gradient",
  "gradientType",
  "gradientAngle",
  "transparent",
] as const;

function Background() {
  const editor = useEditor();
  const { change, gesture } = useSteps();
  const id = useEditorState((state) => activeBoard(state).id);
  const several = useEditorState((state) => state.doc.artboards.length > 1);
  const [background, backgroundAlt, isGradient, gradientType, gradientAngle, transparent] = useEditorState(
    (state) => fields.map((field) => activeBoard(state)[field]),
  ) as [string, string, boolean, Gradient["type"], number, boolean | undefined];
  const set = (patch: Partial<Artboard>) => change((doc) => patchArtboard(doc, id, patch));

  // The two stored colours become the stops at 0 and 1. With the gradient flag off the editor gets
  // null and shows the plain colour instead.
  const gradient: Gradient | null = isGradient
    ? {
        type: gradientType,
        angle: gradientAngle,
        stops: [
          { offset: 0, color: background },
          { offset: 1, color: backgroundAlt },
        ],
      }
    : null;
  // No gradient only clears the flag, so the second colour, type and angle remain stored for the
  // next time.
  const setGradient = (next?: Gradient) => {
    if (!next) return set({ gradient: false });
    // Stops can arrive in any order, so a sorted copy finds the outer two. Blue at 0.2, green at
    // 0.5 and red at 0.8 store blue as the first colour and red as the second; the middle stop and
    // the offsets are not kept. A missing stop falls back to the colour already there.
    const stops = next.stops.toSorted((a, b) => a.offset - b.offset);
    set({
      gradient: true,
      gradientType: next.type,
      gradientAngle: next.angle,
      background: stops[0]?.color ?? background,
      backgroundAlt: stops.at(-1)?.color ?? backgroundAlt,
    });
  };
  const addLeather = () => {
    change((doc) => withLeather(doc, id));
    editor.notify(
      "Leather added behind your art. Select the art, then Blending options › Bevel & emboss › “Pewter on leather” or “Blind emboss (leather)”.",
    );
  };
  const spread = () => {
    change((doc) => withBackgroundEverywhere(doc, id));
    editor.notify("Background used on every artboard");
  };
  return (
    <>
      <CheckBox
        label="Transparent (for stickers and logos)"
        checked={transparent === true}
        onChange={(on) => set({ transparent: on })}
      />
      {!transparent && (
        <FillEditor
          label="Background"
          twoColours
          colour={background}
          gradient={gradient}
          onColour={(colour) => set({ background: colour, gradient: false })}
          onGradient={setGradient}
          {...gesture}
        />
      )}
      <div className="vm3-chips wrap">
        <Button
          kind="quiet"
          title="A dark leather cover behind everything — then give your art the “Blind emboss (leather)” or “Pewter on leather” look in Bevel & emboss"
          onClick={addLeather}
        >
          Leather background
        </Button>
        {several && (
          <Button kind="quiet" onClick={spread}>
            Use on every artboard
          </Button>
        )}
      </div>
    </>
  );
}

/**
 * Returns the same design when the id matches no artboard. Boards outside ownPages keep their
 * identity, and the active artboard is synchronised last, once the new list is in place.
 */
export function withBackgroundEverywhere(doc: Design, id: string): Design {
  const source = doc.artboards.find((board) => board.id === id);
  if (!source) return doc;
  // Copies every listed field, including those that are unset on the source, so the patch
  // describes the whole background rather than just the parts in use.
  const patch = Object.fromEntries(fields.map((field) => [field, source[field]])) as Partial<Artboard>;
  const pages = ownPages(doc.artboards);
  // Membership is tested by object identity, so pages has to come from this same array of boards.
  const artboards = doc.artboards.map((board) => (pages.includes(board) ? patchRecord(board, patch) : board));
  return syncActiveArtboard({ ...doc, artboards });
}

/** A dark leather cover under everything else */
export function withLeather(doc: Design, id: string): Design {
  // The preset is found by its name. If none matches, spreading undefined adds nothing and the
  // layer keeps the default bevel, still enabled.
  const surface = embossPresets.find(({ name }) => name === "Leather surface")?.bevel;
  const leather = createLayer("shape", {
    name: "Leather",
    x: 0,
    y: 0,
    w: 100,
    h: 100,
    shape: "rect",
    background: "#1f1c1b",
    borderWidth: 0,
    radius: 0,
    effects: { bevel: { ...defaultBevel, ...surface, enabled: true } },
  });
  const board = doc.artboards.find((one) => one.id === id);
  // Starts from zero or the z of the first top-level layer, whichever is lower. A first z of -20
  // gives -20 and a final z of -30; a first z of 5, or an empty board, gives 0 and then -10.
  const lowest = Math.min(0, childLayers(board?.layers ?? [], null)[0]?.z ?? 0);
  // The layer is inserted first because the update addresses it by id within the artboard. Setting
  // z afterwards means its final depth does not depend on what insertion assigns.
  return updateLayers(insertLayers(doc, id, [leather]), id, [leather.id], { z: lowest - 10 });
}

import { useMemo, useRef } from "react";
import {
  applyColour,
  coloured,
  defaultColours,
  layersToColour,
  paintsWithColour,
  shownColour,
  swapColours,
} from "../../canvas/editor/colours.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { designPalette, layerDisplayName } from "../../design/design-summary.ts";
import type { ColourSlot } from "../../design/fill-and-stroke.ts";
import type { Design } from "../../design/records/index.ts";
import { useFinishBeforePress, useSlice } from "../../kit/index.ts";
import { ColourPanel } from "../../pickers/colour/colour-panel.tsx";
import { useWorkspace } from "../workspace.ts";
import { FoldingTabs } from "./folding-tabs.tsx";

const parts = [
  { value: "color", label: "Color" },
  { value: "swatches", label: "Swatches" },
] as const;

export function ColourGroup() {
  const { column } = useWorkspace();
  const open = useSlice(column.store, (layout) => layout.colourGroup);
  const folded = open === "none";
  const element = useRef<HTMLElement>(null);
  useFinishBeforePress(element);
  return (
    <section className="vemble-colour-group" aria-label="Colour" ref={element}>
      <FoldingTabs
        label="Colour"
        value={folded ? null : open}
        options={parts}
        onChange={(next) => column.set({ colourGroup: next ?? "none" })}
        fold={folded ? "Open the colour panel" : "Fold the colour panel"}
        foldTitle={folded ? "Open" : "Fold"}
        onFold={() => column.set({ colourGroup: folded ? "color" : "none" })}
      />
      {!folded && <Colours part={open} onClose={() => column.set({ colourGroup: "none" })} />}
    </section>
  );
}

function Colours({ part, onClose }: { readonly part: string; readonly onClose: () => void }) {
  const editor = useEditor();
  const fill = useEditorState((state) => shownColour(state, "fill"));
  const stroke = useEditorState((state) => shownColour(state, "stroke"));
  const active = useEditorState((state) => state.colourSlot);
  const target = useEditorState((state) => {
    if (paintsWithColour(state)) return "For painting";
    const layers = layersToColour(state);
    if (!layers.length) return "For new shapes, text and paths";
    return layers.length === 1 ? layerDisplayName(layers[0], state.doc.assets) : `${layers.length} layers`;
  });
  const change = useColourGesture();
  return (
    <ColourPanel
      part={part}
      fill={fill}
      stroke={stroke}
      active={active}
      onActive={(colourSlot) => editor.patch({ colourSlot })}
      onChange={change}
      onSwap={() => swapColours(editor)}
      onDefault={() => defaultColours(editor)}
      onClose={onClose}
      designColours={useDesignColours()}
      targetLabel={target}
    />
  );
}

/** A drag through the panel shows on the board at once and is one undo step. */
function useColourGesture() {
  const editor = useEditor();
  const dragging = useRef(false);
  return (slot: ColourSlot, colour: string, live = false) => {
    if (!layersToColour(editor.state.get()).length || (!live && !dragging.current)) {
      applyColour(editor, slot, colour);
      return;
    }
    if (!dragging.current) editor.checkpoint();
    dragging.current = live;
    if (live) editor.live(coloured(editor, slot, colour));
    else {
      editor.setOption(slot, colour);
      editor.commit(coloured(editor, slot, colour));
    }
  };
}

/** The colours that the design uses; gathered when a step is done, not during a drag. */
export function useDesignColours(): readonly string[] {
  const editor = useEditor();
  const tick = useEditorState((state) => state.tick);
  return useMemo(() => {
    void tick;
    return paletteOf(editor.state.get().doc);
  }, [editor, tick]);
}

const palettes = new WeakMap<Design, readonly string[]>();

/** Several places show the same design's colours. */
function paletteOf(design: Design): readonly string[] {
  const palette = palettes.get(design) ?? designPalette(design);
  palettes.set(design, palette);
  return palette;
}

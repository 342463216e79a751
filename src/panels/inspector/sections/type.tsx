import { useMemo } from "react";
import type { EditorState } from "../../../canvas/editor/editor.ts";
import { useLengthUnits } from "../../../canvas/editor/length-units.ts";
import { activeBoard, selectedLayers } from "../../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import { layerRectPx, rectToPercent } from "../../../design/geometry.ts";
import type { Artboard, Design, Layer, LayerPatch } from "../../../design/records/index.ts";
import { boundText } from "../../../design/text/bound-text.ts";
import { designFontFamilies } from "../../../design/text/font-families.ts";
import {
  Button,
  ColourField,
  Icon,
  NumberField,
  SegmentedControl,
  Select,
  Slider,
} from "../../../kit/index.ts";
import { FillEditor } from "../../../pickers/fill-editor/fill-editor.tsx";
import { FontPicker } from "../../../pickers/font-picker/font-picker.tsx";
import { scaleTextMetrics } from "../../../render/text/fill-fit.ts";
import { layoutTextLayer } from "../../../render/text/layout.ts";
import { ringSide } from "../../../render/text/path-text.ts";
import { type InspectorSection, isText } from "../section.ts";
import { useLayers } from "../use-layers.ts";
import { LackingLetters } from "./lacking-letters.tsx";
import { TextStyles } from "./text-styles.tsx";
import "./type.css";

export const typeSection: InspectorSection = {
  id: "type",
  title: "Type",
  shows: ({ lead, asIs }) => lead?.kind === "text" && !asIs,
  Body: Type,
};

const weights = [
  ["300", "Light"],
  ["400", "Regular"],
  ["500", "Medium"],
  ["600", "Semibold"],
  ["700", "Bold"],
  ["900", "Black"],
].map(([value, label]) => ({ value: value!, label: label! }));

const alignments = [
  { value: "left", label: <Icon name="align-left" />, title: "Left" },
  { value: "center", label: <Icon name="align-center" />, title: "Centre" },
  { value: "right", label: <Icon name="align-right" />, title: "Right" },
  { value: "justify", label: <b>≡</b>, title: "Justify" },
] as const;

const cases = [
  { value: "none", label: "Aa", title: "As typed" },
  { value: "uppercase", label: "AA", title: "Capitals" },
  { value: "lowercase", label: "aa", title: "Small letters" },
] as const;

const boxes = [
  { value: "auto", label: "Auto width", title: "Grows as you type" },
  { value: "fixed", label: "Wraps", title: "Fixed width, wraps lines" },
] as const;

const fits = [
  { value: "none", label: "Off", title: "Words keep their size" },
  { value: "fill", label: "Fill box", title: "Words grow or shrink to fill the box" },
  {
    value: "lockup",
    label: "Dynamic",
    title: "Every line stretched to the box width, stacked like poster lettering",
  },
] as const;

const fitHints = {
  fill: "Drag the box bigger or smaller — the words resize to fill it.",
  lockup:
    "Each line is scaled to the full width. Press Enter while editing to choose where lines break; short lines become big words.",
} as const;

const usual = {
  fontFamily: "Inter",
  fontSize: 48,
  fontWeight: 400,
  fontStyle: "normal",
  textDecoration: "none",
  textAlign: "left",
  lineHeight: 1.15,
  letterSpacing: 0,
  textTransform: "none",
  textSizing: "fixed",
  textFit: undefined,
  textPath: undefined,
} as const;

function Type() {
  const editor = useEditor();
  const { values, mixed, set, field } = useLayers(isText, usual);
  const { fontWeight, fontStyle, textDecoration, textFit, textPath } = values;
  const drawnSize = useEditorState(sizeInBox);
  const units = useLengthUnits();
  const stretched = textFit === "lockup" && values.textSizing !== "auto";
  return (
    <>
      <FontPicker
        value={values.fontFamily}
        mixed={mixed("fontFamily")}
        used={useUsedFonts()}
        notify={editor.notify}
        onChange={(fontFamily) => set({ fontFamily })}
      />
      <LackingLetters />
      <div className="vm3-two">
        <Select
          label="Weight"
          value={String(fontWeight)}
          mixed={mixed("fontWeight")}
          options={weights}
          onChange={(weight) => set({ fontWeight: Number(weight) })}
        />
        <NumberField
          label="Size"
          min={4}
          max={2000}
          suffix="px"
          units={units}
          {...field("fontSize")}
          value={drawnSize ?? values.fontSize}
          disabled={stretched}
          {...(stretched && { title: "With Dynamic every line has a size of its own" })}
          onChange={(size) => set((layer) => sizePatch(layer, size))}
        />
      </div>
      <div className="vm3-two">
        <SegmentedControl label="Alignment" options={alignments} {...field("textAlign")} />
        <div className="vm3-letters">
          <IconLetter
            letter="B"
            label="Bold"
            active={fontWeight >= 700}
            onClick={() => set({ fontWeight: fontWeight >= 700 ? 400 : 700 })}
          />
          <IconLetter
            letter="I"
            label="Italic"
            active={fontStyle === "italic"}
            onClick={() => set({ fontStyle: fontStyle === "italic" ? "normal" : "italic" })}
          />
          <IconLetter
            letter="U"
            label="Underline"
            active={textDecoration === "underline"}
            onClick={() => set({ textDecoration: textDecoration === "underline" ? "none" : "underline" })}
          />
        </div>
      </div>
      <div className="vm3-two">
        <Slider
          label="Line height"
          min={0.7}
          max={3}
          step={0.05}
          format={(value) => value.toFixed(2)}
          {...field("lineHeight")}
        />
        <Slider label="Letter spacing" min={-10} max={80} {...field("letterSpacing")} />
      </div>
      <div className="vm3-two">
        <SegmentedControl label="Case" options={cases} {...field("textTransform")} />
        <SegmentedControl
          label="Text box"
          value={values.textSizing}
          options={boxes}
          onChange={(textSizing) =>
            set(textSizing === "auto" ? { textSizing, textFit: undefined } : { textSizing })
          }
        />
      </div>
      {!textPath && (
        <div className="vm3-named">
          <span>Fit</span>
          <SegmentedControl
            label="Fit"
            value={textFit ?? "none"}
            options={fits}
            onChange={(fit) =>
              set(fit === "none" ? { textFit: undefined } : { textFit: fit, textSizing: "fixed" })
            }
          />
        </div>
      )}
      {!textPath && textFit && <p className="vm3-hint">{fitHints[textFit]}</p>}
      <Colours />
      <TextPath />
      {editor.requests.outlineText && (
        <div className="vm3-chips">
          <Button
            kind="quiet"
            icon="path"
            title="Turn the letters into editable vector shapes"
            onClick={() => editor.requests.outlineText?.()}
          >
            Convert to outlines
          </Button>
        </div>
      )}
      <TextStyles />
    </>
  );
}

/** Of a text that fills its box */
function sizeInBox(state: EditorState): number | null {
  const layer = selectedLayers(state).find(isText);
  if (layer?.textFit !== "fill" || layer.textSizing === "auto") return null;
  return Math.round((layer.fontSize ?? usual.fontSize) * fitOf(layer, activeBoard(state), state.doc));
}

/** What a text's sizes are multiplied by to fill its box */
function fitOf(layer: Layer, artboard: Artboard, design: Design): number {
  const { w, h } = layerRectPx(artboard, layer);
  return layoutTextLayer(layer, w, h, { design }).scale;
}

/** A size that is asked for ends the fit, which would undo it; the rest of the text keeps its proportions. */
export const sizePatch = (layer: Layer, fontSize: number): LayerPatch =>
  layer.textFit === "fill"
    ? { ...scaleTextMetrics(layer, fontSize / (layer.fontSize || usual.fontSize)), textFit: undefined }
    : { fontSize };

/** The families of the design, gathered when a step is done. */
export function useUsedFonts(): readonly string[] {
  const editor = useEditor();
  const tick = useEditorState((state) => state.tick);
  return useMemo(() => {
    void tick;
    return designFontFamilies(editor.history.doc);
  }, [editor, tick]);
}

interface IconLetterProps {
  readonly letter: string;
  readonly label: string;
  readonly active: boolean;
  readonly onClick: () => void;
}

const IconLetter = ({ letter, label, active, onClick }: IconLetterProps) => (
  <button
    type="button"
    className={`vm3-icon-button small letter-${letter} ${active ? "active" : ""}`}
    aria-label={label}
    aria-pressed={active}
    title={label}
    onClick={onClick}
  >
    {letter}
  </button>
);

function Colours() {
  const { values, mixed, set, gesture } = useLayers(isText, {
    color: "#ffffff",
    fillGradient: undefined,
    textStroke: undefined,
  });
  const { textStroke } = values;
  const outlined = textStroke !== undefined && textStroke.width > 0;
  return (
    <>
      <FillEditor
        label="Colour"
        allowNone
        colour={values.color}
        gradient={values.fillGradient}
        mixed={mixed("color") || mixed("fillGradient")}
        onColour={(color) => set({ color, fillGradient: undefined })}
        onGradient={(fillGradient) => set({ fillGradient })}
        {...gesture}
      />
      <div className="vm3-two">
        <ColourField
          label="Outline"
          allowNone
          value={outlined ? textStroke.color : "none"}
          mixed={mixed("textStroke")}
          onChange={(colour) => set((layer) => outlinePatch(layer, colour))}
          {...gesture}
        />
        {outlined && (
          <Slider
            label="Width"
            title="Outline width"
            min={0}
            max={60}
            value={textStroke.width}
            mixed={mixed("textStroke")}
            onChange={(width) =>
              set((layer) => ({
                textStroke: { color: layer.textStroke?.color ?? textStroke.color, width },
              }))
            }
            {...gesture}
          />
        )}
      </div>
    </>
  );
}

function outlinePatch({ textStroke, fontSize = usual.fontSize }: Layer, color: string): LayerPatch {
  if (color === "none") return { textStroke: undefined };
  return { textStroke: { color, width: textStroke?.width || Math.max(2, fontSize / 16) } };
}

const bends = [
  { value: "none", label: "Straight" },
  { value: "arc", label: "Arc" },
  { value: "circle", label: "Circle" },
  { value: "wave", label: "Wave" },
] as const;

/** A square for a ring that fits the words, about the middle of their box */
function ringBox(layer: Layer, artboard: Artboard, design: Design): LayerPatch {
  const { cx, cy } = layerRectPx(artboard, layer);
  const side = ringSide(layer, boundText(layer, design));
  return rectToPercent(artboard, { x: cx - side / 2, y: cy - side / 2, w: side, h: side });
}

function TextPath() {
  const editor = useEditor();
  const { values, mixed, set, gesture } = useLayers(isText, { textPath: undefined });
  const { textPath } = values;
  const setMode = (mode: (typeof bends)[number]["value"]) =>
    set((layer, artboard) => {
      const { textPath: old, w } = layer;
      // A straight text finds its height again.
      if (mode === "none") return { textPath: undefined, w };
      const amount = old?.amount ?? (mode === "circle" ? 0 : 30);
      const { doc } = editor.state.get();
      // On a path nothing fits letters into their box: they stay as large as they are.
      const drawn = old ? layer : scaleTextMetrics(layer, fitOf(layer, artboard, doc));
      return {
        ...(drawn !== layer && drawn),
        textPath: { mode, amount },
        ...(mode === "circle" && old?.mode !== mode && ringBox(drawn, artboard, doc)),
      };
    });
  return (
    <>
      <div className="vm3-named" title="Text on a path">
        <span>Path</span>
        <SegmentedControl
          label="Text path"
          value={textPath?.mode ?? "none"}
          options={bends}
          onChange={setMode}
        />
      </div>
      {textPath && (
        <Slider
          label={textPath.mode === "circle" ? "Start" : "Bend"}
          min={-100}
          max={100}
          centre={0}
          value={textPath.amount}
          mixed={mixed("textPath")}
          onChange={(amount) => set(({ textPath: old }) => (old ? { textPath: { ...old, amount } } : {}))}
          {...gesture}
        />
      )}
    </>
  );
}

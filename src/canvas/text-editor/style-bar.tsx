import { type MouseEvent, type ReactNode, useLayoutEffect, useRef } from "react";
import { clamp } from "../../base/maths.ts";
import { keysText } from "../../base/platform.ts";
import { worldToScreen } from "../../design/geometry.ts";
import type { Point } from "../../design/records/index.ts";
import { designFontFamilies } from "../../design/text/font-families.ts";
import { type RunStylePatch, runStyleKeys } from "../../design/text/runs.ts";
import { chipStyle, type GestureCalls, NumberField, Select, useColourInput } from "../../kit/index.ts";
import { fontFamilyNames } from "../../render/text/fonts/catalogue.ts";
import { getComputerFonts } from "../../render/text/fonts/computer-fonts.ts";
import { addRecentFont, recentFonts } from "../../render/text/fonts/recent-fonts.ts";
import type { Board } from "../board/types.ts";
import { useLengthUnits } from "../editor/length-units.ts";
import {
  firstOf,
  isBold,
  isItalic,
  isUnderlined,
  selectedStyle,
  toggleBold,
  toggleItalic,
  toggleUnderline,
} from "./style-toggles.ts";
import type { EditedText, TextSelection, TextSession } from "./text-session.ts";

interface StyleBarProps {
  readonly board: Board;
  readonly session: TextSession;
  readonly text: EditedText;
  readonly selection: TextSelection;
}

const plain: RunStylePatch = Object.fromEntries(runStyleKeys.map((key) => [key, undefined]));

/** Styles the selected words, above the text that they stand in. */
export function StyleBar({ board, session, text, selection }: StyleBarProps) {
  const { layer } = text;
  const { restyle, gesture } = session;
  const style = selectedStyle(text, selection);
  const own = layer.fontFamily ?? "Inter";
  const families = [own, ...designFontFamilies(board.doc()), ...recentFonts(), ...fontFamilyNames];
  const listed = new Set([...families, ...getComputerFonts().map((font) => font.family)]);
  const size = layer.fontSize ?? 48;
  const sizes = firstOf(text, selection, "fontSize", size);
  const colour = layer.fillGradient?.stops[0]?.color ?? layer.color ?? "#ffffff";
  const units = useLengthUnits();
  const toFont = (family: string) => {
    addRecentFont(family);
    restyle({ fontFamily: family === own ? undefined : family });
    session.field.focus({ preventScroll: true });
  };
  const toSize = (next: number) => {
    if (next >= 4) restyle({ fontSize: next === size && !layer.textFit ? undefined : next });
  };
  const toShift = (shift: "super" | "sub") => restyle({ shift: style.shift === shift ? undefined : shift });
  return (
    <div
      ref={usePlace(board, text)}
      className="vm3-text-bar vm3-canvas-ui"
      role="toolbar"
      aria-label="Style the selected words"
      onMouseDown={keepFocus}
      // Keys of the menu, such as those that save, go on to it.
      onKeyDown={(event) => event.ctrlKey || event.metaKey || event.stopPropagation()}
    >
      <Select
        label="Font for the selected words"
        {...firstOf(text, selection, "fontFamily", own)}
        options={[...listed].map((family) => ({ value: family, label: family }))}
        onChange={toFont}
      />
      <NumberField
        label="Size of the selected words"
        caption=""
        min={4}
        max={2000}
        units={units}
        value={Math.round(sizes.value * text.layout.scale)}
        mixed={sizes.mixed}
        disabled={layer.textFit === "lockup" && layer.textSizing !== "auto"}
        onChange={toSize}
        {...gesture}
      />
      <Toggle
        label={`Bold (${keysText("⌘B")})`}
        on={isBold(text, style)}
        onClick={() => restyle(toggleBold(text, selection))}
      >
        <b>B</b>
      </Toggle>
      <Toggle
        label={`Italic (${keysText("⌘I")})`}
        on={isItalic(text, style)}
        onClick={() => restyle(toggleItalic(text, selection))}
      >
        <i>I</i>
      </Toggle>
      <Toggle
        label={`Underline (${keysText("⌘U")})`}
        on={isUnderlined(text, style)}
        onClick={() => restyle(toggleUnderline(text, selection))}
      >
        <u>U</u>
      </Toggle>
      <Toggle
        label="Strikethrough"
        on={!!style.strike}
        onClick={() => restyle({ strike: style.strike ? undefined : true })}
      >
        <s>S</s>
      </Toggle>
      <Chip
        label="Colour of the selected words"
        {...firstOf(text, selection, "color", colour)}
        onChange={(color) => restyle({ color })}
        {...gesture}
      />
      <Chip
        label="Highlight"
        value={style.highlight}
        mixed={!style.highlight}
        first="#fff176"
        onChange={(highlight) => restyle({ highlight })}
        {...gesture}
      >
        ab
      </Chip>
      {style.highlight && (
        <Toggle label="Remove highlight" onClick={() => restyle({ highlight: undefined })}>
          ⌫
        </Toggle>
      )}
      <Toggle label="Superscript" on={style.shift === "super"} onClick={() => toShift("super")}>
        x²
      </Toggle>
      <Toggle label="Subscript" on={style.shift === "sub"} onClick={() => toShift("sub")}>
        x₂
      </Toggle>
      <Toggle
        label="Small caps"
        on={!!style.caps}
        onClick={() => restyle({ caps: style.caps ? undefined : "small" })}
      >
        Sᴄ
      </Toggle>
      <Toggle label="Clear styling from the selected words" onClick={() => restyle(plain)}>
        Tₓ
      </Toggle>
    </div>
  );
}

/** Buttons leave the focus, and so the selection, in the text. */
function keepFocus(event: MouseEvent): void {
  if (!(event.target as Element).closest("input, select")) event.preventDefault();
}

interface ToggleProps {
  readonly label: string;
  readonly on?: boolean;
  readonly onClick: () => void;
  readonly children: ReactNode;
}

const Toggle = ({ label, on, onClick, children }: ToggleProps) => (
  <button
    type="button"
    className={`vm3-icon-button small ${on ? "active" : ""}`}
    aria-label={label}
    aria-pressed={on}
    title={label}
    onClick={onClick}
  >
    {children}
  </button>
);

interface ChipProps extends GestureCalls {
  readonly label: string;
  readonly value: string | undefined;
  /** Not all words have it. */
  readonly mixed: boolean;
  /** Where the picker starts without a value */
  readonly first?: string;
  readonly onChange: (colour: string) => void;
  readonly children?: ReactNode;
}

function Chip({ mixed, ...props }: ChipProps) {
  const { label, value, first = "#ffffff", children } = props;
  const { input, report } = useColourInput({ ...props, isOpen: mixed });
  return (
    <span
      className={`vm3-chip ${children ? "mark" : ""}`}
      style={chipStyle(value ?? "transparent")}
      title={label}
    >
      {children}
      <input
        ref={input}
        type="color"
        aria-label={label}
        value={value?.startsWith("#") ? value.slice(0, 7) : first}
        onChange={(event) => report(event.currentTarget.value)}
      />
    </span>
  );
}

/** Screen pixels between the bar and the text, and at least to the edge of the board */
const [gap, edge] = [8, 4];
/** Screen pixels above an artboard, where its name stands */
const nameHigh = 20;

/**
 * Above the text's top left, but not over the artboard's name; below the text where there is no room, and always within
 * what can be seen.
 */
function usePlace(board: Board, { artboard, space }: EditedText) {
  const bar = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const { offsetWidth, offsetHeight, style } = bar.current!;
    const { view, stage } = board.editor.state.get();
    const corners: Point[] = [0, 100].flatMap((x) =>
      [0, 100].map((y) => worldToScreen(view, space.toWorld({ x, y }))),
    );
    const left = Math.min(...corners.map((corner) => corner.x));
    const page = worldToScreen(view, artboard).y;
    const free = Math.min(...corners.map((corner) => corner.y)) - offsetHeight - gap;
    const hidesName = free < page && free + offsetHeight > page - nameHigh;
    const above = hidesName ? page - nameHigh - offsetHeight : free;
    const below = Math.max(...corners.map((corner) => corner.y)) + gap;
    const lowest = stage.y + stage.h - offsetHeight - edge;
    const x = clamp(left, stage.x + gap, Math.max(stage.x + gap, stage.x + stage.w - offsetWidth - gap));
    const y = above >= stage.y + edge ? above : below <= lowest ? below : stage.y + edge;
    style.translate = `${Math.round(x)}px ${Math.round(Math.min(y, lowest))}px`;
  });
  return bar;
}

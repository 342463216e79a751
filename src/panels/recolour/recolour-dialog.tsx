import { useMemo, useState } from "react";
import { hexToHsl, hslToHex } from "../../base/colour.ts";
import { counted } from "../../base/counted.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import {
  adjustColour,
  type ColourShift,
  nearestPaletteColour,
  reduceColours,
} from "../../design/recolour/palette.ts";
import { collectDesignColours, recolourDesign } from "../../design/recolour/recolour-design.ts";
import { Button, CheckBox, ColourField, chipStyle, Modal, ProFooter, ProSlider } from "../../kit/index.ts";
import { Part } from "../../pickers/parts/part.tsx";
import { useTrial } from "../editor-parts/trial.ts";
import "./recolour.css";

interface Choices {
  /** By the colour in the design */
  readonly chosen: Readonly<Record<string, string>>;
  readonly kept: ReadonlySet<string>;
  readonly shift: ColourShift;
}

const untouched: Choices = {
  chosen: {},
  kept: new Set(),
  shift: { hue: 0, saturation: 0, brightness: 0 },
};

const shifts = [
  { key: "hue", label: "Hue", most: 180, suffix: "°" },
  { key: "saturation", label: "Saturation", most: 100, suffix: "%" },
  { key: "brightness", label: "Brightness", most: 100, suffix: "%" },
] as const;

const paletteSizes = [1, 2, 3, 4, 6];

/** Other colours for what is selected, else for the whole artboard, shown on the board while they are chosen */
export function RecolourArtworkDialog({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  const trial = useTrial();
  const { scope, label, colours } = useMemo(() => {
    const state = editor.state.get();
    const board = activeBoard(state);
    const { ids } = state.sel;
    const scope = { boardID: board.id, ids };
    const label =
      ids.length === 0
        ? `Everything on “${board.name}”`
        : ids.length === 1
          ? "The selection"
          : `${ids.length} layers`;
    return { scope, label, colours: collectDesignColours(trial.start, scope) };
  }, [editor, trial]);
  const [choices, setChoices] = useState(untouched);
  const swatches = trial.start.colorSwatches?.map((swatch) => swatch.color) ?? [];
  const { chosen, kept, shift } = choices;

  const change = (patch: Partial<Choices>) => {
    const next = { ...choices, ...patch };
    setChoices(next);
    const map = new Map(colours.map(({ color }) => [color, newColour(next, color)]));
    trial.show(() => recolourDesign(trial.start, map, scope));
  };
  /** Gives every colour that isn't kept another one, worked out from the one that it has by now. */
  const changeAll = (next: (colour: string, place: number) => string) =>
    change({
      chosen: Object.fromEntries(
        colours.map(({ color }, place) => {
          const now = chosen[color] ?? color;
          return [color, kept.has(color) ? now : next(now, place)];
        }),
      ),
    });
  const cancel = () => {
    trial.drop();
    onClose();
  };

  return (
    <Modal title="Recolour artwork" eyebrow={label} className="vm3-recolour vm3-beside" onClose={cancel}>
      <div className="vm3-recolour-body">
        {colours.length === 0 ? (
          <p className="vm3-hint">No vector colours here — Recolour works on shapes, paths and text.</p>
        ) : (
          <>
            <div className="vm3-recolour-row head">
              <span>Current</span>
              <span>New</span>
              <span title="Keep this colour">Keep</span>
            </div>
            <div className="vm3-recolour-rows">
              {colours.map(({ color, count }) => (
                <div className="vm3-recolour-row" key={color}>
                  <i style={chipStyle(color)} title={`${color} · ${count}×`} />
                  <ColourField
                    label="→"
                    value={newColour(choices, color)}
                    onChange={(colour) =>
                      change({ chosen: { ...chosen, [color]: colour }, kept: new Set([...kept, color]) })
                    }
                  />
                  <CheckBox
                    hideLabel
                    label={`Keep ${color}`}
                    checked={kept.has(color)}
                    onChange={(on) =>
                      change({
                        kept: new Set(on ? [...kept, color] : [...kept].filter((other) => other !== color)),
                      })
                    }
                  />
                </div>
              ))}
            </div>
            <Part title="All colours">
              {shifts.map(({ key, label: name, most, suffix }) => (
                <ProSlider
                  key={key}
                  label={name}
                  min={-most}
                  max={most}
                  centre={0}
                  suffix={suffix}
                  value={shift[key]}
                  onChange={(value) => change({ shift: { ...shift, [key]: value } })}
                />
              ))}
              <div className="vm3-chips wrap">
                <Button kind="quiet" onClick={() => changeAll(otherHue)}>
                  Randomise colours
                </Button>
                <Button
                  kind="quiet"
                  onClick={() => changeAll(dealtOut(colours.map(({ color }) => chosen[color] ?? color)))}
                >
                  Shuffle
                </Button>
                <Button
                  kind="quiet"
                  onClick={() => changeAll((colour) => hslToHex(0, 0, hexToHsl(colour)[2]))}
                >
                  Greyscale
                </Button>
                <Button kind="quiet" onClick={() => changeAll(inverted)}>
                  Invert
                </Button>
                {swatches.length > 0 && (
                  <Button
                    kind="quiet"
                    onClick={() => changeAll((colour) => nearestPaletteColour(colour, swatches))}
                  >
                    Map to my swatches
                  </Button>
                )}
              </div>
              {colours.length > 1 && (
                <div className="vm3-row">
                  <span className="vm3-label">Reduce to</span>
                  <div className="vm3-chips">
                    {paletteSizes
                      .filter((size) => size < colours.length)
                      .map((size) => (
                        <Button
                          kind="quiet"
                          key={size}
                          aria-label={counted(size, "colour")}
                          onClick={() => {
                            const now = colours.map(({ color, count }) => ({
                              color: chosen[color] ?? color,
                              count,
                            }));
                            const fewer = reduceColours(now, size);
                            changeAll((colour) => fewer.get(colour) ?? colour);
                          }}
                        >
                          {size}
                        </Button>
                      ))}
                  </div>
                </div>
              )}
            </Part>
            <p className="vm3-hint">
              Changes show live on the canvas. Pick a new colour for any row, or use the harmony tools —
              ticked rows are kept.
            </p>
          </>
        )}
      </div>
      <ProFooter>
        {colours.length > 0 && (
          <Button kind="quiet" onClick={() => change(untouched)}>
            Reset
          </Button>
        )}
        <Button onClick={cancel}>Cancel</Button>
        {colours.length > 0 && (
          <Button
            kind="primary"
            data-focus
            onClick={() => {
              trial.keep();
              editor.notify("Recoloured.");
              onClose();
            }}
          >
            Recolour
          </Button>
        )}
      </ProFooter>
    </Modal>
  );
}

/** The shift of all colours passes by those that are kept. */
function newColour({ chosen, kept, shift }: Choices, colour: string): string {
  const own = chosen[colour] ?? colour;
  return kept.has(colour) ? own : adjustColour(own, shift);
}

function otherHue(colour: string): string {
  const [hue, saturation, lightness] = hexToHsl(colour);
  return hslToHex(hue + Math.random() * 360, Math.max(0.25, saturation), lightness);
}

function inverted(colour: string): string {
  const value = 0xffffff - Number.parseInt(colour.slice(1), 16);
  return `#${value.toString(16).padStart(6, "0")}`;
}

/** The colours in random order, one for each place */
function dealtOut(colours: readonly string[]): (colour: string, place: number) => string {
  const rest = [...colours];
  const dealt = colours.map(() => rest.splice(Math.floor(Math.random() * rest.length), 1)[0]);
  return (_, place) => dealt[place];
}

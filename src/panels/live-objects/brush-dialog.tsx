/*
 * Lets the user choose a brush and its settings, tries them on the board and keeps the result on
 * request. Each attempt starts from the document, board and ids held since the opening, so trials
 * don't pile up on one another. New settings wait for a pause, are brushed asynchronously and
 * shown live; applying brushes once more with the current settings and keeps what comes out.
 */
import { memo, useEffect, useState } from "react";
import { errorText, wasStopped } from "../../base/error-text.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { brushAlongLine } from "../../design/art-brushes/brush-along-path.ts";
import { type BrushMode, type BrushShape, strokeProfiles } from "../../design/art-brushes/brush-art.ts";
import {
  type ArtBrushSettings,
  brushSources,
  firstBrush,
  withBrushedPaths,
} from "../../design/art-brushes/brush-layers.ts";
import { unite } from "../../design/outline-stroke.ts";
import { polygonsToSvgData } from "../../design/path-polygons.ts";
import type { RingPoint } from "../../design/records/index.ts";
import {
  Button,
  CheckBox,
  ColourField,
  Modal,
  ProFooter,
  ProSlider,
  ProViewSwitch,
} from "../../kit/index.ts";
import { Tile } from "../large-tool/large-tool.tsx";
import { createBrushing } from "./brushing.ts";
import { useTrial } from "./trial.ts";
import "./live-objects.css";

const kinds = { stretch: "Art brush", pattern: "Pattern brush", scatter: "Scatter brush" } as const;

const modes = [
  { value: "stretch", label: "Stretch along the path" },
  { value: "pattern", label: "Repeat as a pattern" },
  { value: "scatter", label: "Scatter copies" },
] as const;

/** Milliseconds without a change before the board shows it */
const pause = 150;

/** Lays art along the selected paths, shown on the board before it is kept */
export function BrushAlongPathDialog({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  const { start, keep } = useTrial();
  // Read once from the state at the start, because the live board soon holds hidden paths and
  // brushed shapes of the trials.
  const [sources] = useState(() => brushSources(start.board, start.ids));
  const [brushing] = useState(() => createBrushing(sources));
  // The selected artwork is preferred, and the taper profile is used when there is none. Here and
  // in the tiles, art and useSelectedArt change together: the look-up of the mode below expects a
  // profile's id whenever the artwork isn't used.
  const [settings, setSettings] = useState<ArtBrushSettings>(() => ({
    ...firstBrush(sources),
    art: sources.art ? "custom" : "taper",
    spacing: 0,
    flip: false,
    jitter: 40,
    useSelectedArt: sources.art !== null,
  }));
  const [applying, setApplying] = useState(false);
  const { art, useSelectedArt } = settings;
  const set = (patch: Partial<ArtBrushSettings>) => setSettings((now) => ({ ...now, ...patch }));
  // Selected artwork can be laid in any of the modes, as a pattern until one is chosen; a ready
  // profile brings its own. The mode also decides which sliders appear: stretch has no spacing,
  // and only scatter has randomness.
  const mode = useSelectedArt
    ? (settings.mode ?? "pattern")
    : strokeProfiles.find(({ id }) => id === art)!.mode;

  // Serves both the trial and the final result. The callback runs only after brushing has
  // succeeded, and its own errors are caught here too. A stopped run is passed over in silence,
  // while other failures are told to the user.
  const brush = async (use: (made: ReturnType<typeof withBrushedPaths>) => void) => {
    try {
      use(withBrushedPaths(start.doc, start.board.id, await brushing.brush(settings)));
    } catch (error) {
      if (!wasStopped(error)) editor.notify(errorText(error, "These paths can't be brushed."));
    }
  };
  // Hands over stop itself as the cleanup, so that work under way ends with the dialog.
  useEffect(() => brushing.stop, [brushing]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only new settings are shown anew
  useEffect(() => {
    // Two guards are needed. A change after 100 ms clears the timer before brushing begins; a
    // change after 200 ms comes too late for that, and the flag then keeps the outdated result off
    // the board.
    let newest = true;
    const timer = setTimeout(() => brush(({ doc }) => newest && editor.live(doc)), pause);
    return () => {
      newest = false;
      clearTimeout(timer);
    };
  }, [settings]);

  const apply = async () => {
    setApplying(true);
    await brush((made) => {
      // Without a brushed path nothing is kept, and the dialog stays open for other settings.
      if (!made.ids.length) {
        editor.notify("There is no path here that is long enough for a brush.");
        return;
      }
      // The result has to be kept before closing, since closing alone is what Cancel does.
      keep(made);
      onClose();
    });
    // Reached after a failure as well, because brush catches its errors; the controls then come
    // back to life.
    setApplying(false);
  };

  return (
    <Modal
      title="Brush along path"
      eyebrow="Art, pattern and scatter brushes"
      className="vm3-repeat vm3-artbrush vm3-beside"
      onClose={onClose}
    >
      <div className="body" inert={applying}>
        <div className="gallery" role="group" aria-label="Brushes">
          {sources.art && (
            <Tile
              label="Your artwork"
              title="The top selected shape"
              active={useSelectedArt}
              onClick={() => set({ useSelectedArt: true, art: "custom" })}
            >
              <Sample art="custom" custom={sources.art.shape} mode={useSelectedArt ? mode : "pattern"} />
            </Tile>
          )}
          {strokeProfiles.map((one) => (
            <Tile
              key={one.id}
              label={one.label}
              title={kinds[one.mode]}
              active={!useSelectedArt && one.id === art}
              onClick={() => set({ useSelectedArt: false, art: one.id })}
            >
              <Sample art={one.id} />
            </Tile>
          ))}
        </div>
        {useSelectedArt && (
          <ProViewSwitch
            label="Your artwork"
            value={mode}
            options={modes}
            onChange={(chosen) => set({ mode: chosen })}
          />
        )}
        <div>
          <ProSlider
            label="Width"
            min={2}
            max={600}
            suffix=" px"
            value={settings.width}
            onChange={(width) => set({ width })}
          />
          {mode !== "stretch" && (
            <ProSlider
              label="Spacing"
              min={-50}
              max={300}
              suffix="%"
              centre={0}
              value={settings.spacing}
              onChange={(spacing) => set({ spacing })}
            />
          )}
          {mode === "scatter" && (
            <ProSlider
              label="Randomness"
              min={0}
              max={100}
              suffix="%"
              value={settings.jitter}
              onChange={(jitter) => set({ jitter })}
            />
          )}
          <ColourField label="Colour" value={settings.colour} onChange={(colour) => set({ colour })} />
          <CheckBox label="Flip across the path" checked={settings.flip} onChange={(flip) => set({ flip })} />
        </div>
        <p>
          The brushed result is a normal vector shape; your path is kept, hidden, underneath so you can brush
          it again.
        </p>
      </div>
      <ProFooter busy={applying ? "Brushing…" : null}>
        <Button onClick={onClose}>Cancel</Button>
        <Button kind="primary" disabled={applying} onClick={apply}>
          Apply brush
        </Button>
      </ProFooter>
    </Modal>
  );
}

/** A gentle wave that shows how art bends */
const wave = {
  closed: false,
  points: Array.from(
    { length: 41 },
    (_, step): RingPoint => [4 + 2.2 * step, 14 - 4 * Math.sin((step / 40) * 2 * Math.PI)],
  ),
};

interface SampleProps {
  readonly art: string;
  readonly custom?: BrushShape;
  readonly mode?: BrushMode;
}

/**
 * Draws with a fixed width, so samples don't follow the sliders. The wave runs from x 4 to 4 + 2.2
 * × 40 = 92, inside a view 96 wide. All rings end up in one path, where the even-odd rule of the
 * fill leaves holes open.
 */
function drawSample({ art, custom, mode }: SampleProps): string {
  const brush = { art, custom, mode, width: 14, spacing: 0, flip: false, jitter: 40 };
  const rings = unite([brushAlongLine(wave, brush)]).flat();
  return polygonsToSvgData(rings.map((ring) => ring.map(([x, y]) => ({ x, y }))));
}

/**
 * Moving a slider renders the dialog again, but the props of a sample stay equal, so memo spares
 * uniting the shapes for each tile. The comparison is shallow: custom must remain the same object,
 * as it does while the sources are held in state.
 */
const Sample = memo((props: SampleProps) => (
  <svg viewBox="0 0 96 28" fill="currentColor" fillRule="evenodd" aria-hidden="true">
    <path d={drawSample(props)} />
  </svg>
));

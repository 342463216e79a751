/*
 * Draws the mixer: a strip for each audio track and one for the master, with fader, meter, knobs
 * and effect buttons. Settings come from the project and go back to it as named changes, so a
 * control shows a new value once the project holds it. Levels take another way: the strips get one
 * shared function that their meters call, and no render is needed for a new level. Which strip is
 * in hand is known to the parent, which is told of clicks on names and effects.
 */
import { type CSSProperties, memo, type ReactNode, useLayoutEffect, useRef, useState } from "react";
import { Knob, LevelMeter, meterPlace } from "../../../kit/index.ts";
import type { AudioEngine } from "../../engine/sound/audio-engine.ts";
import { type SoundLevels, silence } from "../../engine/sound/mix/meters.ts";
import { tracksOf, updateTrack } from "../../model/operations/changes.ts";
import type { AudioFx } from "../../model/records/audio-effects.ts";
import type { KivoTrack, MasterSettings } from "../../model/records/project.ts";
import { useKivo, useProject } from "../editor/context.ts";
import { Fader } from "./fader.tsx";
import { levelText } from "./fader-scale.ts";

/**
 * Key and label, in the order in which the buttons stand. The check at the end refuses a key that
 * no effect has, but doesn't complain when an effect is left out here.
 */
const inserts = [
  ["eq", "EQ"],
  ["gate", "Gate"],
  ["comp", "Comp"],
  ["sat", "Drive"],
  ["delay", "Delay"],
  ["reverb", "Verb"],
] as const satisfies readonly (readonly [keyof AudioFx, string])[];

/** Measures all strips once for each picture, however many ask. */
function createLevelReader(audio: AudioEngine): () => SoundLevels {
  // Given out until the first measurement.
  let levels = silence;
  let last = 0;
  return () => {
    const now = performance.now();
    // Meters ask shortly after one another. If three ask at 100, 100.4 and 101 ms, the first one
    // measures and the others get the same levels; at 116.7 ms it measures again. On a screen with
    // a picture every 8.3 ms, the one at 108.3 still gets the old levels.
    if (now - last >= 12) {
      levels = audio.levels();
      last = now;
    }
    return levels;
  };
}

/** Shows the effects of a strip, one of them when it was asked for */
type Focus = (strip: string, effect?: keyof AudioFx) => void;

interface DeskProps {
  /** The id of a track, or "master" */
  readonly focus: string;
  readonly onFocus: Focus;
}

/** A strip for each track with sound, and the master's */
export function Desk({ focus, onFocus }: DeskProps) {
  const { player } = useKivo();
  const tracks = useProject((project) => tracksOf(project, "audio"));
  // Made once and kept as state: a new reader in each render would forget its last measurement and
  // give the memoized strips a changed prop.
  const [levels] = useState(() => createLevelReader(player.audio));
  return (
    <div className="desk">
      {tracks.map((track) => (
        <TrackStrip
          key={track.id}
          track={track}
          active={track.id === focus}
          levels={levels}
          onFocus={onFocus}
        />
      ))}
      <MasterStrip active={focus === "master"} levels={levels} onFocus={onFocus} />
    </div>
  );
}

interface AnyStripProps {
  readonly active: boolean;
  /**
   * A function instead of the levels themselves, which would render each strip again for each new
   * measurement.
   */
  readonly levels: () => SoundLevels;
  readonly onFocus: Focus;
}

/**
 * Rendered again by its parent only when a prop is another one. For that to help, `onFocus` has to
 * stay the same function between renders of the desk.
 */
const TrackStrip = memo(function TrackStrip(props: AnyStripProps & { readonly track: KivoTrack }) {
  const { track, active, levels, onFocus } = props;
  const { change, gesture } = useKivo();
  // The project keeps `pan` from -1 to 1 and the knob shows hundredths: 0.25 stands at 25, and a
  // turn to -40 stores -0.4.
  const { id, name, fx, pan, volume, muted, solo } = track;
  // `step` names the change. Only the fader hands over a `key`; the knob and the buttons go
  // without.
  const set = (patch: Partial<KivoTrack>, step: string, key?: string) =>
    change((project) => updateTrack(project, id, patch), step, key);
  // A track that the levels don't contain reads as 0. The text below the fader turns to "−∞ dB" at
  // -59.9 and lower, so the bottom of the fader shows no number.
  return (
    <section className={`strip ${active ? "active" : ""}`} aria-label={name}>
      <Head name={name} fx={fx} onFocus={(effect) => onFocus(id, effect)} />
      <Knob
        label="Pan"
        min={-100}
        max={100}
        reset={0}
        bipolar
        value={pan * 100}
        onChange={(value) => set({ pan: value / 100 }, "Pan")}
        {...gesture}
      />
      <Throw read={() => levels().tracks.get(id) ?? 0}>
        <Fader
          label={name}
          value={volume}
          onChange={(value, key) => set({ volume: value }, "Fader", key)}
          gesture={gesture}
        />
      </Throw>
      <output>{volume > -59.9 ? levelText(volume) : "−∞ dB"}</output>
      <footer>
        <button
          type="button"
          className="mute"
          aria-label="Mute"
          title="Mute"
          aria-pressed={muted}
          onClick={() => set({ muted: !muted }, "Mute")}
        >
          M
        </button>
        <button
          type="button"
          className="solo"
          aria-label="Solo"
          title="Solo"
          aria-pressed={solo}
          onClick={() => set({ solo: !solo }, "Solo")}
        >
          S
        </button>
      </footer>
    </section>
  );
});

function MasterStrip({ active, levels, onFocus }: AnyStripProps) {
  const { change, gesture } = useKivo();
  // Read here and not handed down, so that a change of the master doesn't need a render of the
  // desk.
  const { fx, volume, limiter, ceiling } = useProject((project) => project.master);
  // Copies both the project and its master, so that a patch with only `volume` keeps the effects,
  // the limiter and the ceiling.
  const set = (patch: Partial<MasterSettings>, step: string, key?: string) =>
    change((project) => ({ ...project, master: { ...project.master, ...patch } }), step, key);
  // The limiter is the one button here that switches at a click. While it is off, an empty element
  // stands in for the ceiling's knob; the ceiling itself stays in the project and is there again
  // when the limiter comes back.
  return (
    <section className={`strip master ${active ? "active" : ""}`} aria-label="Master">
      <Head name="Master" fx={fx} onFocus={(effect) => onFocus("master", effect)}>
        <Insert
          label="Limiter"
          on={limiter}
          switches
          title="Brick-wall limiter so nothing clips"
          onClick={() => set({ limiter: !limiter }, "Limiter")}
        />
      </Head>
      {limiter ? (
        <Knob
          label="Ceiling"
          min={-6}
          max={0}
          reset={-1}
          digits={1}
          unit=" dB"
          value={ceiling}
          onChange={(value) => set({ ceiling: value }, "Ceiling")}
          {...gesture}
        />
      ) : (
        <span className="no-knob" />
      )}
      <Throw stereo read={() => levels().master}>
        <Fader
          label="Master"
          value={volume}
          onChange={(value, key) => set({ volume: value }, "Master fader", key)}
          gesture={gesture}
        />
      </Throw>
      <output>{levelText(volume)}</output>
      <footer />
    </section>
  );
}

interface HeadProps {
  readonly name: string;
  readonly fx: AudioFx;
  /**
   * Without an effect when the name is clicked: then the strip as a whole is meant.
   */
  readonly onFocus: (effect?: keyof AudioFx) => void;
  /**
   * Further buttons behind the common ones, as the master's limiter.
   */
  readonly children?: ReactNode;
}

/** The name, and which effects are on: a click shows them, and never switches one. */
const Head = ({ name, fx, onFocus, children }: HeadProps) => (
  <>
    <button type="button" className="name" title={name} onClick={() => onFocus()}>
      {name}
    </button>
    <div className="inserts">
      {inserts.map(([key, label]) => (
        <Insert
          key={key}
          label={label}
          on={fx[key].on}
          title={`${label} — click to edit`}
          onClick={() => onFocus(key)}
        />
      ))}
      {children}
    </div>
  </>
);

interface InsertProps {
  readonly label: string;
  readonly on: boolean;
  readonly title: string;
  /**
   * True where a click turns it on and off. Others only open their effect, and so they mustn't be
   * announced as pressed or not.
   */
  readonly switches?: boolean;
  readonly onClick: () => void;
}

/**
 * With `aria-pressed` undefined React leaves the attribute out. The class shows in both cases
 * whether the effect is on.
 */
const Insert = ({ label, on, title, switches, onClick }: InsertProps) => (
  <button
    type="button"
    className={on ? "on" : ""}
    aria-pressed={switches ? on : undefined}
    title={title}
    onClick={onClick}
  >
    {label}
    <i />
  </button>
);

/**
 * Levels in dB that are written beside the meter. `meterPlace` gives each its place, which the
 * style sheet gets as `--at`.
 */
const meterMarks = [0, -12, -24, -36, -48];

interface ThrowProps {
  readonly stereo?: boolean;
  /**
   * One number for a track, a pair for the master; it has to fit `stereo`.
   */
  readonly read: () => number | readonly [left: number, right: number];
  readonly children: ReactNode;
}

/** Fader and meter, as high as the window lets them be */
function Throw({ stereo, read, children }: ThrowProps) {
  const { player } = useKivo();
  const room = useRef<HTMLDivElement>(null);
  // Zero until the first measurement, and as long as the room has no height: no meter is drawn
  // then.
  const [height, setHeight] = useState(0);
  // A layout effect, so that the height is known before the browser paints and the meter doesn't
  // appear one picture late.
  useLayoutEffect(() => {
    const measure = () => setHeight(room.current!.clientHeight);
    measure();
    // The room can also change without a render, as when the window is resized.
    const watcher = new ResizeObserver(measure);
    watcher.observe(room.current!);
    // Afterwards the ref is empty, and a late measurement would fail on it.
    return () => watcher.disconnect();
  }, []);
  // The fader is there from the first render, while the meter waits for a height. The meter's
  // `wake` is the playhead's own subscription, so it can be woken without a render here.
  return (
    <div className="throw" ref={room}>
      {children}
      {height > 0 && (
        <div className="meter">
          <LevelMeter read={read} wake={player.playhead.subscribe} stereo={stereo} height={height} />
          {/* The fader's marks beside it are those of another scale. */}
          {meterMarks.map((mark) => (
            <small key={mark} style={{ "--at": meterPlace(mark) } as CSSProperties}>
              {mark}
            </small>
          ))}
        </div>
      )}
    </div>
  );
}

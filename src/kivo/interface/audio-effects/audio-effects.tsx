/*
 * Draws the sound effects from the list in `effectSections` and reports every change as a complete
 * set of settings. It keeps no settings itself: a control gives a patch of a few fields, `Effect`
 * passes it up, and `AudioEffects` lays it over the group it belongs to and hands the whole to
 * `onChange`. The new values show once the owner passes them back as `fx`. Between the stored
 * numbers and those on the knobs stand `shownValue` and `storedValue`, which have to stay each
 * other's inverse.
 */
import { Fragment, useEffect, useRef } from "react";
import { type GestureCalls, Knob, PanelSection, Select, Switch } from "../../../kit/index.ts";
import { type AudioFx, createAudioFx } from "../../model/records/audio-effects.ts";
import "./audio-effects.css";
import { type EffectChoice, type EffectKnob, type EffectSection, effectSections } from "./effect-sections.ts";
import { EqGraph } from "./eq-graph.tsx";
import { voiceOf, voicePresets } from "./voice-presets.ts";

interface AudioEffectsProps {
  /** Groups that are missing show as they usually are. */
  readonly fx: Partial<AudioFx>;
  /** Gets all settings after each change; those of a drag come between the gesture's start and end. */
  readonly onChange: (fx: AudioFx) => void;
  readonly gesture: GestureCalls;
  /** The effect that was asked for: open at first, and brought into sight */
  readonly asked?: keyof AudioFx | undefined;
}

/** The sound effects of a clip, a track or the master */
export function AudioEffects({ fx, onChange, gesture, asked }: AudioEffectsProps) {
  // Fills in whole groups only: a group that is there is taken as it is, without a look at its
  // fields. As changes are built on this, the first one also stores the groups that were missing.
  const shown: AudioFx = { ...createAudioFx(), ...fx };
  return (
    <>
      <PanelSection title="Voice & character" icon="speaker" fresh>
        <div className="kv-voices">
          {Object.entries(voicePresets).map(([name, patch]) => (
            <button type="button" key={name} onClick={() => onChange(voiceOf(patch))}>
              {name}
            </button>
          ))}
          <button type="button" className="clear" onClick={() => onChange(createAudioFx())}>
            Clear every effect
          </button>
        </div>
      </PanelSection>
      {effectSections.map((section) => (
        <Fragment key={section.group}>
          {section.group === asked && <InSight />}
          <Effect
            section={section}
            asked={section.group === asked}
            settings={shown[section.group]}
            onChange={(patch) =>
              onChange({ ...shown, [section.group]: { ...shown[section.group], ...patch } })
            }
            gesture={gesture}
          />
        </Fragment>
      ))}
    </>
  );
}

/** Scrolls to itself when it appears. */
function InSight() {
  // An empty element just before the section, so that the view goes to the section's top.
  const place = useRef<HTMLElement>(null);
  // Runs once when the marker appears, so later changes of the settings don't pull the view back.
  useEffect(() => {
    // It gives a promise, which no effect may return.
    void place.current!.scrollIntoView();
  }, []);
  return <i ref={place} />;
}

type Settings = AudioFx[keyof AudioFx];
/**
 * Any group seen as plain fields, since the name of a knob's field is only known while running.
 */
type Fields = Readonly<Record<string, number | string | boolean>>;

interface EffectProps {
  readonly section: EffectSection;
  readonly asked: boolean;
  readonly settings: Settings;
  readonly onChange: (patch: Fields) => void;
  readonly gesture: GestureCalls;
}

function Effect({ section, asked, settings, onChange, gesture }: EffectProps) {
  const { group, title, hint, presets } = section;
  // The casts drop the tie between a group and its field names, which TypeScript can't follow
  // through a union. It was checked where the sections are written.
  const knobs = section.knobs as readonly EffectKnob[];
  const choice = section.choice as EffectChoice | undefined;
  const fields = settings as unknown as Fields;
  const isEq = group === "eq";
  // The select knows only strings, so the chosen one is looked up among the options to store the
  // value in its own type: "50" becomes the number 50 for the hum. Choosing also switches the
  // effect on.
  const chooser = choice && (
    <Select
      label={choice.label}
      value={String(fields[choice.field])}
      options={choice.options.map(({ value, label }) => ({ value: String(value), label }))}
      onChange={(chosen) =>
        onChange({
          [choice.field]: choice.options.find(({ value }) => String(value) === chosen)!.value,
          on: true,
        })
      }
    />
  );
  return (
    <PanelSection
      title={title}
      fresh
      defaultOpen={isEq || asked || settings.on}
      {...(isEq && { icon: "mixer" as const })}
      actions={<Switch label={title} hideLabel checked={settings.on} onChange={(on) => onChange({ on })} />}
    >
      {isEq && <EqGraph eq={settings as AudioFx["eq"]} />}
      <div className="kv-knobs">
        {!isEq && chooser}
        {knobs.map((knob) => (
          <Knob
            key={knob.field}
            label={knob.label}
            value={shownValue(knob, fields[knob.field] as number)}
            min={knob.min}
            max={knob.max}
            reset={knob.reset}
            digits={knob.digits ?? 0}
            unit={knob.unit}
            bipolar={knob.bipolar ?? false}
            onChange={(value) =>
              onChange({ [knob.field]: storedValue(knob, value), ...(knob.wakes && { on: true }) })
            }
            {...gesture}
          />
        ))}
        {isEq && chooser}
      </div>
      {hint && <p className="vm3-hint">{hint}</p>}
      {presets && (
        <div className="kv-settings">
          {Object.entries(presets).map(([name, patch]) => (
            <button type="button" key={name} onClick={() => onChange(patch as Fields)}>
              {name}
            </button>
          ))}
        </div>
      )}
    </PanelSection>
  );
}

/**
 * A delay of 0.32 shows as 320 with `times` 1000. A stored 0 shows as the knob's highest number
 * only where `noneFrom` is set: the high cut stands at 20,000 then, while a low cut of 0 stays 0.
 */
const shownValue = ({ times = 1, noneFrom, max }: EffectKnob, stored: number): number =>
  noneFrom !== undefined && stored === 0 ? max : stored * times;

/**
 * The way back: 320 becomes 0.32, and a high cut of 19,950 becomes 0. Whole numbers are rounded
 * but not divided, so a knob can't have both `whole` and `times`.
 */
function storedValue({ times = 1, noneFrom = Number.POSITIVE_INFINITY, whole }: EffectKnob, shown: number) {
  if (shown >= noneFrom) return 0;
  return whole ? Math.round(shown) : shown / times;
}

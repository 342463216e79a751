/*
 * Lets one choose a kind of sound, shape it with sliders, hear it and add it to the film. Kind and
 * controls live together in one small store, which the rows write to and which preview and adding
 * read at the moment of the click. Making a sound takes time, so previews are numbered and only
 * the newest may be played. Closing the panel counts as a newer one and stops what is playing.
 */
import { useEffect, useMemo, useRef, useState } from "react";
import { createStore } from "../../../base/store.ts";
import { Button, IconButton, notify, PanelSection, Select, useSlice } from "../../../kit/index.ts";
import { type Row, recordSource } from "../../../pickers/rows/row.ts";
import { Rows } from "../../../pickers/rows/rows.tsx";
import {
  defaultSoundControls,
  newSeed,
  type SoundControls,
  type SoundKind,
  soundDesignerPresets,
} from "../../engine/sound/designer/presets.ts";
import { makeSound } from "../../engine/sound/tools/sound-work.ts";
import { addGeneratedSound } from "../bins/sounds/add-sound.ts";
import { groupsOf } from "../bins/tiles.tsx";
import { useKivo } from "../editor/context.ts";

const popular: readonly { readonly value: SoundKind; readonly label: string }[] = [
  { value: "whoosh", label: "Whoosh for a cut" },
  { value: "hit", label: "Hit on a title" },
  { value: "typing", label: "Typing under a typewriter title" },
  { value: "riser", label: "Riser into a drop" },
  { value: "pageturn", label: "Page turn" },
];

/** These may last as long as a scene. */
const lasting: ReadonlySet<SoundKind> = new Set(["wind", "rain", "ocean", "roomtone"]);

/**
 * Only the length depends on the kind: wind may last 60 s, a whoosh 8 s, and its reset is the
 * length in the kind's preset. That lookup needs a preset for every kind. The seed has no row; it
 * is changed by the button for a new variation.
 */
const rowsOf = (kind: SoundKind): readonly Row<keyof SoundControls>[] => [
  {
    field: "length",
    label: "Length",
    min: 0.1,
    max: lasting.has(kind) ? 60 : 8,
    step: 0.05,
    reset: soundDesignerPresets.find(({ id }) => id === kind)!.length,
    unit: "s",
  },
  { field: "pitch", label: "Pitch", min: -24, max: 24, step: 1, reset: 0, unit: "st" },
  { field: "tone", label: "Brightness", min: 0, max: 1, reset: 0.5 },
  { field: "punch", label: "Punch", min: 0, max: 1, reset: 0.5 },
  { field: "width", label: "Width", min: 0, max: 1, reset: 0.6 },
  { field: "space", label: "Space", min: 0, max: 1, reset: 0.15 },
];

/** Shapes a sound, lets one hear it, and lays it into the film. */
export function SoundDesignerPanel() {
  const editor = useKivo();
  const { audio } = editor.player;
  // Made once for each opening of the panel, so a sound that was shaped is forgotten when the
  // panel closes.
  const [sound] = useState(() =>
    createStore({ kind: "whoosh" as SoundKind, controls: defaultSoundControls("whoosh") }),
  );
  // The panel itself follows only the kind; the rows get the controls through their source.
  const kind = useSlice(sound, (now) => now.kind);
  const rows = useMemo(() => rowsOf(kind), [kind]);
  // A patch is laid over the newest controls from the store, not over those of the last render, so
  // fields that it doesn't name, the seed among them, keep their values.
  const source = useMemo(
    () =>
      recordSource(
        sound,
        ({ controls }) => controls,
        (patch) => sound.patch({ controls: { ...sound.get().controls, ...patch } }),
      ),
    [sound],
  );
  /** Only the newest preview is heard, and none when the panel is gone. */
  const previews = useRef(0);
  useEffect(
    () => () => {
      // A preview that is still being made now holds an old number and is dropped when it is
      // ready; the next line stops one that is already sounding.
      previews.current += 1;
      void audio.audition(null);
    },
    [audio],
  );

  // Another kind begins with its own defaults; what was shaped for the kind before isn't carried
  // over. Choosing the same kind again resets it too.
  const choose = (next: SoundKind) => sound.set({ kind: next, controls: defaultSoundControls(next) });
  const preview = async () => {
    const order = ++previews.current;
    // Stops the preview before, so that it doesn't play on while the new one is made.
    void audio.audition(null);
    try {
      // Read in one go before the wait, so kind and controls belong together even if another kind
      // is chosen meanwhile.
      const { kind: chosen, controls } = sound.get();
      const made = await makeSound(chosen, controls);
      // After two quick clicks the first sound has order 1 while the count is at 2, so it is
      // thrown away even if it is ready last.
      if (order === previews.current) await audio.audition(made);
    } catch {
      notify("That sound couldn't be made.", "error");
    }
  };

  const name = soundDesignerPresets.find(({ id }) => id === kind)!.name;
  return (
    <>
      {groupsOf(soundDesignerPresets).map(([group, sounds]) => (
        <div className="kinds" key={group} data-arrows>
          <h3>{group}</h3>
          {sounds.map((each) => (
            <button
              type="button"
              key={each.id}
              aria-pressed={each.id === kind}
              onClick={() => choose(each.id)}
            >
              {each.name}
            </button>
          ))}
        </div>
      ))}
      <PanelSection title={`Shape · ${name}`} id="kivo-sound-shape">
        <Rows rows={rows} source={source} />
        <div className="acts">
          <Button icon="play" onClick={() => void preview()}>
            Preview
          </Button>
          <IconButton
            icon="loop"
            label="New variation"
            onClick={() => sound.patch({ controls: { ...sound.get().controls, seed: newSeed() } })}
          />
          <Button onClick={() => void addGeneratedSound(editor, sound.get().kind, sound.get().controls)}>
            Add at playhead
          </Button>
        </div>
      </PanelSection>
      <p>
        Made entirely from noise and oscillators on your computer, so every sound is yours to use anywhere.
      </p>
      <Select
        label="Quick picks"
        showLabel
        value=""
        options={[{ value: "", label: "Popular…" }, ...popular]}
        onChange={(chosen) => chosen && choose(chosen as SoundKind)}
      />
    </>
  );
}

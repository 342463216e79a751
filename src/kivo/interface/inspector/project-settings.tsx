/*
 * Edits the fields of the project itself: name, frame size, frame rate and background. Each field
 * is read from the project and written back by one helper, which merges a patch and names the undo
 * step, so the form holds no copy of its own. Below it stands a short list of first steps for
 * newcomers.
 */
import { clamp } from "../../../base/maths.ts";
import { keysText } from "../../../base/platform.ts";
import { ColourField, NumberField, PanelSection, Select, TextField } from "../../../kit/index.ts";
import { frameRates, frameSizePresets, type KivoProject } from "../../model/records/project.ts";
import { useKivo, useProject } from "../editor/context.ts";

/**
 * Both limits must be even, because evenSide applies them after its rounding. 1081 becomes 1082,
 * while 5 is first rounded to 6 and then raised to 16.
 */
const sides = { least: 16, most: 8192 };

/** An encoder takes even sides only. */
const evenSide = (value: number): number => clamp(2 * Math.round(value / 2), sides.least, sides.most);

/** What holds for the whole film; shown while nothing is selected */
export function ProjectSettings() {
  const { change, gesture } = useKivo();
  const name = useProject((project) => project.name);
  const width = useProject((project) => project.width);
  const height = useProject((project) => project.height);
  // Clips are measured in frames, so a new rate changes their duration: 90 frames last 3 seconds
  // at 30 fps and 1.5 seconds at 60. The select works with strings, hence the conversions both
  // ways.
  const fps = useProject((project) => project.fps);
  const background = useProject((project) => project.background);
  // Spreads the patch over the project that the change hands in, so fields outside the patch keep
  // their current values. The step is the name of the change in the history; width, height and
  // preset share "Frame size".
  const set = (patch: Partial<KivoProject>, step: string, key?: string) =>
    change((project) => ({ ...project, ...patch }), step, key);
  // Worked out from the two sides and not stored: typing the exact size of a preset selects it,
  // and any other size shows as custom. Both sides must match in their order, so a turned frame
  // needs a preset of its own.
  const preset = frameSizePresets.find((size) => size.width === width && size.height === height);
  return (
    <>
      <PanelSection title="Project">
        <div className="vm3-rows unkeyed">
          <TextField label="Name" whenLeft value={name} onChange={(next) => set({ name: next }, "Rename")} />
          <Select
            label="Size"
            showLabel
            value={preset?.id ?? "custom"}
            options={[
              ...frameSizePresets.map((size) => ({
                value: size.id as string,
                label: `${size.label} · ${size.width} × ${size.height}`,
              })),
              { value: "custom", label: `Custom · ${width} × ${height}` },
            ]}
            onChange={(id) => {
              // "Custom" matches no preset, so choosing it leaves the size as it is; other sizes
              // are typed into the two fields below.
              const size = frameSizePresets.find((one) => one.id === id);
              // Both sides go into one patch, so one undo brings back the whole former size.
              if (size) set({ width: size.width, height: size.height }, "Frame size");
            }}
          />
          <div className="vm3-two">
            <NumberField
              label="Width"
              min={sides.least}
              max={sides.most}
              value={width}
              onChange={(value) => set({ width: evenSide(value) }, "Frame size")}
              {...gesture}
            />
            <NumberField
              label="Height"
              min={sides.least}
              max={sides.most}
              value={height}
              onChange={(value) => set({ height: evenSide(value) }, "Frame size")}
              {...gesture}
            />
          </div>
          <Select
            label="Frame rate"
            showLabel
            value={String(fps)}
            options={frameRates.map((rate) => ({ value: String(rate), label: `${rate} fps` }))}
            onChange={(rate) => set({ fps: Number(rate) }, "Frame rate")}
          />
          <ColourField
            label="Background"
            value={background}
            onChange={(colour) => set({ background: colour }, "Background")}
            {...gesture}
          />
        </div>
        <p className="vm3-hint">
          Changing the frame rate keeps every clip on the same frames, so the timing of edits in seconds
          changes. Set it before you cut.
        </p>
      </PanelSection>
      <PanelSection title="Getting started">
        <ul className="kv-first-steps">
          <li>Import or drop footage, then drag it to the timeline.</li>
          <li>
            Double-click media to mark in and out in the source monitor, then <kbd>,</kbd> inserts or{" "}
            <kbd>.</kbd> overwrites.
          </li>
          <li>
            <kbd>J</kbd> <kbd>K</kbd> <kbd>L</kbd> shuttle, <kbd>B</kbd> blade, <kbd>{keysText("⌘K")}</kbd>{" "}
            split at the playhead.
          </li>
          <li>Shift+2 Color, Shift+3 Audio, Shift+4 Deliver.</li>
        </ul>
      </PanelSection>
    </>
  );
}

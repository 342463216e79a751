/*
 * Works out the export settings from three layers: the preset's defaults for this project, the
 * changes made by hand, and the name and range. They are computed anew at each render, and only
 * what somebody chose is stored in the delivery's state, so untouched values follow the project.
 * The columns get the result and send choices back through delivery.choose.
 */
import { useSlice } from "../../../kit/index.ts";
import type { ExportSettings } from "../../engine/export/settings.ts";
import { useKivo, useProject } from "../editor/context.ts";
import { deliverDefaults, exportPresets, freeName, presetFor, rangeOf } from "./presets.ts";
import { RenderColumn } from "./render-column.tsx";
import { SettingsColumn } from "./settings-column.tsx";
import "./deliver-page.css";

/** Presets, settings and the render */
export function DeliverPage() {
  const { delivery } = useKivo();
  const project = useProject((film) => film);
  const { changes, range, ...choice } = useSlice(delivery.state, (state) => state.choice);
  const made = useSlice(delivery.state, (state) => state.made);
  const preset = choice.preset ?? presetFor(project);
  // One mark is enough to start with the marked range, until somebody chooses a mode.
  const mode = range ?? (project.inPoint === null && project.outPoint === null ? "all" : "inout");
  const [from, to] = rangeOf(project, mode);
  const defaults = deliverDefaults(preset, project);
  const typed = choice.name?.text ?? defaults.name;
  // A name typed for this very preset is taken as it is. Otherwise it may get the preset's word:
  // "Dusk", already rendered for YouTube, becomes "Dusk Instagram" under the feed preset.
  const name = choice.name?.preset === preset ? typed : freeName(typed, preset, made);
  // Order matters: changes override the defaults, but name and range come last. Choosing another
  // preset empties the changes, yet keeps the typed name and the range mode.
  const settings: ExportSettings = { ...defaults, ...changes, name, from, to };
  const groups = [...new Set(exportPresets.map(({ group }) => group))];
  return (
    <main className="kv-deliver-page">
      <section className="presets vm3-scroller" aria-label="Presets" data-arrows>
        {groups.map((group) => (
          <div key={group}>
            <h2>{group}</h2>
            {exportPresets
              .filter((each) => each.group === group)
              .map(({ id, name, note }) => (
                <button
                  type="button"
                  key={id}
                  aria-pressed={id === preset}
                  onClick={() => delivery.choose({ preset: id, changes: {} })}
                >
                  <b>{name}</b>
                  <small>{note}</small>
                </button>
              ))}
          </div>
        ))}
      </section>
      <SettingsColumn
        project={project}
        preset={preset}
        settings={settings}
        mode={mode}
        onChange={(patch) => delivery.choose({ changes: { ...changes, ...patch } })}
        onName={(text) => delivery.choose({ name: { text, preset } })}
        onMode={(chosen) => delivery.choose({ range: chosen })}
      />
      <RenderColumn project={project} preset={preset} settings={settings} />
    </main>
  );
}

/*
 * Draws the export form: file name and codec, picture, sound and range. It keeps no settings
 * itself: values come in by props, and a control hands back a patch with just the fields it
 * changes, or calls the callback for name or range. The owner has to merge that and pass the
 * result down again before the form shows it. The codec decides which cards stand, and
 * `useCanEncode` is asked whether the chosen codec can be made at the chosen size.
 */
import type { ReactNode } from "react";
import {
  Button,
  NumberField,
  SegmentedControl,
  Select,
  Slider,
  Switch,
  TextField,
} from "../../../kit/index.ts";
import type { ExportCodec, ExportSettings } from "../../engine/export/settings.ts";
import { frameRates, type KivoProject } from "../../model/records/project.ts";
import { formatTimecode } from "../../model/timecode.ts";
import { codecLabels, hasShape, type PresetID, presetById, type RangeMode } from "./presets.ts";
import { useCanEncode } from "./use-can-encode.ts";

interface SettingsColumnProps {
  readonly project: KivoProject;
  /**
   * Read here only for the bitrate that the slider's reset goes back to; a preset whose `mbps` is
   * 0 or absent gives 16.
   */
  readonly preset: PresetID;
  readonly settings: ExportSettings;
  /**
   * Only marks the chosen segment. The times below it are read from `settings.from` and
   * `settings.to`, so a new mode shows no new times until those change too.
   */
  readonly mode: RangeMode;
  /**
   * Gets only what changed: picking a codec sends `codec` alone, while the project size button
   * sends width and height in one patch, so that both change together.
   */
  readonly onChange: (patch: Partial<ExportSettings>) => void;
  /**
   * The name is a field of `settings` as well, but typing reports it here and not as a patch.
   */
  readonly onName: (name: string) => void;
  readonly onMode: (mode: RangeMode) => void;
}

/**
 * The segments stand in this order. The first three are films; "png" has no sound and "wav" no
 * picture, and the cards below follow that.
 */
const codecs: readonly ExportCodec[] = ["h264", "hevc", "av1", "png", "wav"];
/**
 * Strings, because they serve as the values of a `Select`: `audioKbps` becomes a string to find
 * its option and a number again on the way out, so 256 finds "256".
 */
const soundRates = ["128", "192", "256", "320"];
/** Pixels */
const leastSize = 16;

export function SettingsColumn({
  project,
  preset,
  settings,
  mode,
  onChange,
  onName,
  onMode,
}: SettingsColumnProps) {
  const { name, codec, width, height, fps, mbps, from, to, audio, audioKbps } = settings;
  // Null while the answer is still out. The warning therefore compares with `false` strictly:
  // `!canEncode` would show it during each wait.
  const canEncode = useCanEncode(settings);
  // True for "h264", "hevc" and "av1", which alone get a bitrate and the sound switch. "png" keeps
  // the picture card without the slider, and "wav" keeps the sound card with just its note.
  const isFilm = codec !== "wav" && codec !== "png";
  // Range frames count at the project's rate, not at the `fps` chosen for the export. In a project
  // of 24 fps, 48 to 168 reads (168 − 48) / 24 = 5.0 s, also when the export is set to 60. An end
  // before the start reads 0.0 s.
  const time = (frame: number) => formatTimecode(frame, project.fps);
  return (
    <section className="settings vm3-scroller" aria-label="Settings">
      <h1>Deliver “{project.name}”</h1>
      <Card title="File">
        <TextField label="Name" value={name} onChange={onName} />
        <SegmentedControl
          label="Codec"
          value={codec}
          options={codecs.map((value) => ({ value, label: codecLabels[value] }))}
          onChange={(chosen) => onChange({ codec: chosen })}
        />
        {canEncode === false && (
          <p className="wrong" role="alert">
            This computer's encoder can't make {codecLabels[codec]} at {width} × {height}. Try H.264 or a
            smaller size.
          </p>
        )}
      </Card>
      {codec !== "wav" && (
        <Card title="Picture">
          <div className="vm3-two">
            <NumberField
              label="Width"
              min={leastSize}
              value={width}
              onChange={(pixels) => onChange({ width: pixels })}
            />
            <NumberField
              label="Height"
              min={leastSize}
              value={height}
              onChange={(pixels) => onChange({ height: pixels })}
            />
          </div>
          <div className="vm3-two">
            <Select
              label="Frame rate"
              showLabel
              value={String(fps)}
              options={frameRates.map((rate) => ({
                value: String(rate),
                label: rate === project.fps ? `${rate} (project)` : String(rate),
              }))}
              onChange={(rate) => onChange({ fps: Number(rate) })}
            />
            <Button
              kind="quiet"
              onClick={() => onChange({ width: project.width, height: project.height })}
            >{`Project size (${project.width} × ${project.height})`}</Button>
          </div>
          {!hasShape(project, width, height) && (
            <p>Different shape from the project: the picture is letterboxed to fit.</p>
          )}
          {isFilm && (
            <Slider
              label="Bitrate"
              min={1}
              max={150}
              value={mbps}
              reset={presetById(preset).mbps || 16}
              format={(value) => `${Math.round(value)} Mb/s`}
              onChange={(value) => onChange({ mbps: value })}
            />
          )}
        </Card>
      )}
      {codec !== "png" && (
        <Card title="Sound">
          {isFilm && (
            <div className="vm3-two">
              <Switch label="Include sound" checked={audio} onChange={(on) => onChange({ audio: on })} />
              {audio && (
                <Select
                  label="Quality"
                  showLabel
                  value={String(audioKbps)}
                  options={soundRates.map((value) => ({ value, label: `${value} kb/s` }))}
                  onChange={(rate) => onChange({ audioKbps: Number(rate) })}
                />
              )}
            </div>
          )}
          <p>Mixed through every track's effects, the master and its limiter — exactly what you heard.</p>
        </Card>
      )}
      <Card title="Range">
        <SegmentedControl
          label="Range"
          value={mode}
          options={[
            { value: "all", label: "Whole timeline" },
            { value: "inout", label: "In to out" },
          ]}
          onChange={onMode}
        />
        <p>
          {time(from)} → {time(to)} · {Math.max(0, (to - from) / project.fps).toFixed(1)} s
        </p>
      </Card>
    </section>
  );
}

const Card = ({ title, children }: { readonly title: string; readonly children: ReactNode }) => (
  <section className="card">
    <h2>{title}</h2>
    <div>{children}</div>
  </section>
);

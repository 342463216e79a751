/*
 * Puts together the audio side of a clip: rows for level, pan and fades, then its speed and its
 * effects. The rows are plain data that read and write through the clip's source, and only the
 * longest fade depends on the clip and the film.
 */
import { useMemo } from "react";
import { PanelSection } from "../../../../kit/index.ts";
import type { Row } from "../../../../pickers/rows/row.ts";
import { Rows } from "../../../../pickers/rows/rows.tsx";
import type { KivoClip } from "../../../model/records/clip.ts";
import { ClipEffects } from "../../audio-effects/clip-effects.tsx";
import { useProject } from "../../editor/context.ts";
import { useClipSource } from "../clip-source.ts";
import { SpeedSection } from "./speed-section.tsx";

/** How the clip sounds */
export function AudioTab({ clip }: { readonly clip: KivoClip }) {
  const source = useClipSource(clip.id);
  const fps = useProject((project) => project.fps);
  // In frames: ten seconds, or the whole clip if it is shorter. At 30 fps a clip of 90 frames
  // allows 90, one of 3000 allows 300.
  const longest = Math.floor(Math.min(clip.length, fps * 10));
  const rows = useMemo(() => soundRows(longest), [longest]);
  return (
    <>
      <PanelSection title="Sound">
        <Rows rows={rows} source={source} />
        <p className="vm3-hint">
          Drag the white line on the clip to set its level, the corner triangles to fade. Diamonds make a
          volume curve.
        </p>
      </PanelSection>
      <SpeedSection clip={clip} />
      <ClipEffects clip={clip} />
    </>
  );
}

/**
 * Only the volume can have keyframes; the "clip:" fields hold one value for the whole clip.
 */
const soundRows = (longest: number): readonly Row[] => [
  {
    label: "Volume",
    field: "volume",
    min: -60,
    max: 12,
    step: 0.1,
    reset: 0,
    unit: "dB",
    keyed: true,
    name: "Change",
  },
  { label: "Pan", field: "clip:pan", min: -1, max: 1, step: 0.01, reset: 0 },
  { label: "Fade in", field: "clip:fadeIn", min: 0, max: longest, step: 1, reset: 0, name: "Fade" },
  { label: "Fade out", field: "clip:fadeOut", min: 0, max: longest, step: 1, reset: 0, name: "Fade" },
];

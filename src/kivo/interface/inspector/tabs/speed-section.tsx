/*
 * Sets the speed and direction of one clip. The speed row and the buttons for usual speeds both
 * write the field clip:speed, which the wrapped source hands to setClipSpeed, so the two ways
 * cannot drift apart.
 */
import { useMemo } from "react";
import { PanelSection, SegmentedControl } from "../../../../kit/index.ts";
import type { Row } from "../../../../pickers/rows/row.ts";
import { Rows } from "../../../../pickers/rows/rows.tsx";
import { setClipSpeed } from "../../../model/operations/timing.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import { useKivo } from "../../editor/context.ts";
import { useClipSource, withSpecial } from "../clip-source.ts";

/**
 * The clip stores speed as a factor and the row shows it times 100, so 5 to 800 percent stands for
 * 0.05 to 8.
 */
const speed: readonly Row[] = [
  { label: "Speed", field: "clip:speed", min: 5, max: 800, step: 1, reset: 100, unit: "%", times: 100 },
];
const backwards: readonly Row[] = [
  { kind: "switch", label: "Play backwards", field: "clip:reverse", name: "Reverse" },
];
const usual = ["25", "50", "100", "200", "400"];

export function SpeedSection({ clip }: { readonly clip: KivoClip }) {
  const editor = useKivo();
  const plain = useClipSource(clip.id);
  // Each writer names only what it sets: the switch passes undefined in place of a speed, and the
  // speed row passes no direction.
  const source = useMemo(() => {
    const ids = new Set([clip.id]);
    return withSpecial(plain, editor, {
      "clip:speed": (project, value) => setClipSpeed(project, ids, Number(value)),
      "clip:reverse": (project, value) => setClipSpeed(project, ids, undefined, value === true),
    });
  }, [editor, plain, clip.id]);
  // A factor of 0.5 rounds to 50 and marks that button; 1.3 gives 130, which matches none of them.
  return (
    <PanelSection
      title="Speed"
      id={`Speed ${clip.id}`}
      fresh
      defaultOpen={clip.speed !== 1 || !!clip.reverse}
    >
      <Rows rows={speed} source={source} />
      <SegmentedControl
        label="Usual speeds"
        value={String(Math.round(clip.speed * 100))}
        options={usual.map((value) => ({ value, label: `${value}%` }))}
        onChange={(value) => source.write("clip:speed", Number(value) / 100, "Speed")}
      />
      <Rows rows={backwards} source={source} />
      <p className="vm3-hint">
        The clip's length follows its speed. Sound changes pitch like tape when sped up or slowed down.
      </p>
    </PanelSection>
  );
}

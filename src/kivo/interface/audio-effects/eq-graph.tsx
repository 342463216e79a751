/*
 * Draws what the equaliser does to each tone as a curve over a logarithmic frequency axis. The
 * settings go through eqResponse into a row of levels in dB, and the curve function reads between
 * them at the place that Plot asks for. Grid columns and labels go through placeOfFrequency, which
 * matches the spacing of those levels, so they line up with the curve.
 */
import { useMemo } from "react";
import { clamp, lerp } from "../../../base/maths.ts";
import { leftOf, Plot, type PlotCurve, type PlotScale, type Range, topOf } from "../../../kit/index.ts";
import type { EqSettings } from "../../model/records/audio-effects.ts";
import { eqResponse, placeOfFrequency } from "./eq-response.ts";

const width: Range = [0, 1];
const most = 18;
const height: Range = [-most, most];
const columns = [50, 100, 200, 500, 1000, 2000, 5000, 10_000].map(placeOfFrequency);
const rows = [-12, -6, 6, 12];
const labels = [
  [100, "100"],
  [1000, "1k"],
  [10_000, "10k"],
] as const;

/** How much louder or softer each tone becomes */
export function EqGraph({ eq }: { readonly eq: EqSettings }) {
  const curves = useMemo((): readonly PlotCurve[] => {
    const levels = eqResponse(eq);
    const at = (place: number) => {
      // With 240 levels, place 0.5 gives 119.5: halfway between levels 119 and 120. At place 1
      // there is no next level, so the last one stands in for it.
      const exact = place * (levels.length - 1);
      const before = Math.floor(exact);
      const level = lerp(levels[before]!, levels[before + 1] ?? levels[before]!, exact - before);
      return clamp(level, -most, most);
    };
    return [eq.on ? { id: "response", at, fillTo: 0 } : { id: "response", at, colour: "var(--text-off)" }];
  }, [eq]);
  return (
    <div className="eq">
      <Plot label="What the EQ does" x={width} y={height} columns={columns} rows={rows} curves={curves}>
        {(scale) => <Scale scale={scale} />}
      </Plot>
    </div>
  );
}

const Scale = ({ scale }: { readonly scale: PlotScale }) => (
  <>
    <path className="zero" d={`M0 ${topOf(scale, 0)}H${scale.width}`} />
    {labels.map(([frequency, label]) => (
      <text key={label} x={leftOf(scale, placeOfFrequency(frequency)) + 3} y={scale.height - 4}>
        {label}
      </text>
    ))}
  </>
);

import { patchRecord } from "../../../base/patch-record.ts";
import type { Typography as Settings } from "../../../design/records/index.ts";
import { CheckBox, Select } from "../../../kit/index.ts";
import { type InspectorSection, isText } from "../section.ts";
import { useLayers } from "../use-layers.ts";

export const typographySection: InspectorSection = {
  id: "typography",
  title: "Typography",
  shows: ({ lead, asIs }) => lead?.kind === "text" && !asIs && !lead.textPath,
  opens: ({ lead }) => lead?.typography !== undefined,
  Body: Typography,
};

const capitals = [
  { value: "normal", label: "As typed" },
  { value: "small-caps", label: "Small caps" },
  { value: "all-small-caps", label: "All small caps" },
] as const;

/** What is as usual isn't stored. */
function Typography() {
  const { values, set } = useLayers(isText, { typography: undefined });
  const { kerning, ligatures, smartQuotes, fractions, caps } = values.typography ?? {};
  const change = (patch: { readonly [Key in keyof Settings]?: Settings[Key] | undefined }) =>
    set(({ typography }) => {
      const next = patchRecord<Settings>(typography ?? {}, patch);
      return { typography: Object.keys(next).length ? next : undefined };
    });
  return (
    <>
      <Select
        label="Capitals"
        showLabel
        value={caps ?? "normal"}
        options={capitals}
        onChange={(next) => change({ caps: next === "normal" ? undefined : next })}
      />
      <div className="vm3-two">
        <CheckBox
          label="Kerning"
          title="Pairs like AV and To sit snugly"
          checked={kerning !== false}
          onChange={(on) => change({ kerning: on ? undefined : false })}
        />
        <CheckBox
          label="Ligatures"
          title="fi, fl, ff joined up"
          checked={ligatures !== false}
          onChange={(on) => change({ ligatures: on ? undefined : false })}
        />
        <CheckBox
          label="Smart punctuation"
          title="“Curly quotes”, em dashes — and ellipses…"
          checked={smartQuotes === true}
          onChange={(on) => change({ smartQuotes: on || undefined })}
        />
        <CheckBox
          label="Fractions"
          title="1/2 → ½"
          checked={fractions === true}
          onChange={(on) => change({ fractions: on || undefined })}
        />
      </div>
    </>
  );
}

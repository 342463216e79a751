import { useMemo } from "react";
import { once } from "../../base/once.ts";
import { Tabs, useSlice } from "../../kit/index.ts";
import { withPreset } from "../../panels/photo/my-presets.tsx";
import { covering, gradedSample } from "../../panels/photo/photo-sample.ts";
import { adjusting, type LookEdit } from "../../panels/photo/studio-photo.ts";
import { colourGradePresets, loadPhotoPresets } from "../../photo/presets/photo-presets.ts";
import { type Look, LookGrid } from "../../pickers/parts/look-grid.tsx";
import { photoLooks } from "../../render/photo/looks.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import { useDesk, useDeskState, useEdits } from "./desk.ts";

const tabs = [
  { value: "presets", label: "Presets" },
  { value: "history", label: "History" },
] as const;

export function SideLists({ picture }: { readonly picture: DecodedPicture | null }) {
  const { view } = useDesk();
  const tab = useDeskState((state) => state.tab);
  return (
    <aside className="develop-side">
      <Tabs
        label="Presets and history"
        value={tab}
        options={tabs}
        onChange={(next) => view.patch({ tab: next })}
      />
      {tab === "presets" ? <Presets picture={picture} /> : <History />}
    </aside>
  );
}

interface Preset {
  readonly id: string;
  readonly name: string;
  readonly apply: LookEdit;
}

function Presets({ picture }: { readonly picture: DecodedPicture | null }) {
  const { development } = useDesk();
  const look = useEdits()?.adjustments?.look ?? "none";
  const groups = useMemo(() => {
    const sample = once(() => picture && covering(picture));
    const group = (title: string, presets: readonly Preset[]) => ({
      title,
      presets,
      looks: presets.map(
        ({ id, name, apply }): Look => ({ id, name, draw: () => gradedSample(sample(), apply({})) }),
      ),
    });
    return [
      group(
        "Looks",
        photoLooks.map(({ id, name }) => ({
          id: `look:${id}`,
          name,
          apply: adjusting(({ lookAmount = 100 }) => ({ look: id, lookAmount })),
        })),
      ),
      group(
        "Colour grades",
        colourGradePresets.map(({ name, grade }) => ({
          id: `grade:${name}`,
          name,
          apply: adjusting({ grade }),
        })),
      ),
      group(
        "My presets",
        loadPhotoPresets().map((preset) => ({
          id: `mine:${preset.name}`,
          name: preset.name,
          apply: withPreset(preset),
        })),
      ),
    ].filter(({ presets }) => presets.length);
  }, [picture]);
  return (
    <div className="presets-list vm3-scroller">
      {groups.map(({ title, presets, looks }) => (
        <section key={title}>
          <h2>{title}</h2>
          <LookGrid
            label={title}
            looks={looks}
            active={`look:${look}`}
            onPick={(id) => {
              const preset = presets.find((each) => each.id === id);
              if (preset) development.edit((own) => ({ ...own, ...preset.apply(own) }));
            }}
          />
        </section>
      ))}
      {groups.length < 3 && (
        <p className="vm3-hint">Save your own under “My presets” in the panel on the right.</p>
      )}
    </div>
  );
}

/** "Exposure +12": what on the left, how much on the right */
const parts = /^(.*?)(?: ([+-]?[\d.]+°?))?$/;

function History() {
  const { development } = useDesk();
  const { steps, index } = useSlice(development, (all) => all);
  return (
    <div className="steps-list vm3-scroller" data-arrows>
      {steps
        .map(({ label }, place) => {
          const [, what, amount] = parts.exec(label) ?? [];
          const state = place === index ? "active" : place > index ? "future" : "";
          return (
            <button
              type="button"
              key={place}
              className={state}
              aria-current={place === index}
              aria-label={label}
              onClick={() => development.jump(place)}
            >
              <span>{what}</span>
              <b>{amount}</b>
            </button>
          );
        })
        .toReversed()}
    </div>
  );
}

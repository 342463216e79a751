import { useRef } from "react";
import { selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import type { BlendMode, Layer } from "../../design/records/index.ts";
import { IconButton, type IconName, NumberField, Slider, useFinishBeforePress } from "../../kit/index.ts";
import { BlendModePicker } from "../../pickers/blend-mode-picker/blend-mode-picker.tsx";
import { useLayers } from "../inspector/use-layers.ts";

const all = () => true;
const usual = { opacity: 1, fillOpacity: 1, blendMode: "normal" } as const;

/** How the selected layers lie over what is below them, and what of them is locked */
export function LayerLook({ docked }: { readonly docked: boolean }) {
  const element = useRef<HTMLDivElement>(null);
  useFinishBeforePress(element);
  const count = useEditorState((state) => selectedLayers(state).length);
  const filled = useEditorState((state) => {
    const kind = selectedLayers(state)[0]?.kind;
    return kind !== "group" && kind !== "adjust";
  });
  // Adjustments change what lies below them, and only by their opacity.
  const blends = useEditorState((state) => selectedLayers(state).some(({ kind }) => kind !== "adjust"));
  const { values, mixed, set, gesture } = useLayers(all, usual);
  const percent = (key: "opacity" | "fillOpacity") => ({
    value: Math.round(values[key] * 100),
    min: 0,
    max: 100,
    mixed: mixed(key),
    disabled: count === 0,
    onChange: (value: number) => set({ [key]: value / 100 }),
    ...gesture,
  });
  if (!docked)
    return (
      <div className="vm3-layer-look" ref={element}>
        <Blending count={count} blends={blends} value={values.blendMode} />
        <div className="vm3-two">
          <Slider label="Opacity" format={(value) => `${value}%`} {...percent("opacity")} />
          {filled && <Slider label="Fill" format={(value) => `${value}%`} {...percent("fillOpacity")} />}
        </div>
      </div>
    );
  return (
    <div className="vm3-layer-look" ref={element}>
      <div className="vm3-two">
        <Blending count={count} blends={blends} value={values.blendMode} />
        <NumberField label="Opacity" suffix="%" {...percent("opacity")} />
      </div>
      <div className="vm3-two">
        <Locks count={count} />
        <NumberField label="Fill" suffix="%" {...percent("fillOpacity")} disabled={!blends} />
      </div>
    </div>
  );
}

interface BlendingProps {
  readonly count: number;
  readonly blends: boolean;
  readonly value: BlendMode;
}

/** Each mode shows on the board while it is pointed at. */
function Blending({ count, blends, value }: BlendingProps) {
  const editor = useEditor();
  const { set } = useLayers(all, {});
  const preview = (mode: BlendMode | null) => {
    const ids = selectedLayers(editor.state.get()).map(({ id }) => id);
    editor.preview(ids, mode && { blendMode: mode });
  };
  return (
    <BlendModePicker
      value={count === 1 ? value : "normal"}
      disabled={!blends}
      onPreview={preview}
      onChange={(blendMode) => {
        preview(null);
        set({ blendMode });
      }}
    />
  );
}

type Lock = "lockAlpha" | "lockPixels" | "lockPosition" | "locked";

const locks: readonly { readonly field: Lock; readonly icon: IconName; readonly title: string }[] = [
  {
    field: "lockAlpha",
    icon: "lock-alpha",
    title: "Lock transparent pixels — paint only where there's already paint",
  },
  { field: "lockPixels", icon: "lock-pixels", title: "Lock image pixels — no painting or erasing" },
  { field: "lockPosition", icon: "lock-position", title: "Lock position — it can't be moved" },
  { field: "locked", icon: "lock", title: "Lock all" },
];

function Locks({ count }: { readonly count: number }) {
  const on = useEditorState((state) => {
    const layers = selectedLayers(state);
    return locks.map(({ field }) => layers.length > 0 && layers.every((layer: Layer) => layer[field]));
  });
  const { set } = useLayers(all, {});
  return (
    <div className={`vm3-layer-locks ${count === 0 ? "off" : ""}`}>
      <span>Lock</span>
      {locks.map(({ field, icon, title }, place) => (
        <IconButton
          small
          key={field}
          icon={icon}
          label={title}
          active={on[place]}
          disabled={count === 0}
          // Every layer says whether it is locked; the other locks are there or not.
          onClick={() => set({ [field]: on[place] ? (field === "locked" ? false : undefined) : true })}
        />
      ))}
    </div>
  );
}

import { activeBoard, selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import type { Artboard, Layer, LayerPatch } from "../../design/records/index.ts";
import { useSteps } from "./steps.ts";

/** What an absent field counts as; `undefined` for those without a usual value */
type Usual = { readonly [Key in keyof Layer]?: Layer[Key] | undefined };

type Values<Fields> = {
  readonly [Key in keyof Fields]: Key extends keyof Layer
    ? undefined extends Fields[Key]
      ? Layer[Key]
      : NonNullable<Layer[Key]>
    : never;
};

export type Patch = LayerPatch | ((layer: Layer, artboard: Artboard) => LayerPatch);

/**
 * Some fields of the selected layers that a section fits. The first such layer's values are shown; a change goes to
 * all of them and touches nothing else. `usual` and `fits` are constants of the section.
 */
export function useLayers<Fields extends Usual>(fits: (layer: Layer) => boolean, usual: Fields) {
  const editor = useEditor();
  const steps = useSteps();
  const keys = Object.keys(usual) as (keyof Fields & keyof Layer)[];
  const seen = useEditorState((state) => {
    const [first, ...others] = selectedLayers(state).filter(fits);
    return keys.flatMap((key) => {
      const value = first?.[key] ?? usual[key];
      return [value, others.some((layer) => !isAlike(layer[key] ?? usual[key], value))];
    });
  });
  const values = Object.fromEntries(keys.map((key, place) => [key, seen[2 * place]])) as Values<Fields>;
  const mixed = (key: keyof Fields & keyof Layer) => seen[2 * keys.indexOf(key) + 1] === true;

  const set = (patch: Patch) => {
    const state = editor.state.get();
    const ids = selectedLayers(state).flatMap((layer) => (fits(layer) ? layer.id : []));
    steps.change((doc) => updateLayers(doc, activeBoard(state).id, ids, patch));
  };

  return {
    values,
    mixed,
    set,
    gesture: steps.gesture,
    /** All that a control of this very field needs */
    field: <Key extends keyof Fields & keyof Layer>(key: Key) => ({
      value: values[key],
      mixed: mixed(key),
      onChange: (value: Values<Fields>[Key]) => set({ [key]: value }),
      ...steps.gesture,
    }),
  };
}

/** Records are small; those of different layers are never the same one. */
const isAlike = (a: unknown, b: unknown): boolean =>
  Object.is(a, b) ||
  (typeof a === "object" && typeof b === "object" && JSON.stringify(a) === JSON.stringify(b));

import { patchRecord } from "../../base/patch-record.ts";
import type { LayerEffects } from "../../design/records/index.ts";
import type { GestureCalls } from "../../kit/index.ts";
import { layerEffectKinds } from "./effect-kinds.ts";

export type EffectKey = keyof LayerEffects;

/** What a change does to the effects of a layer: other layers keep all that it doesn't touch. */
export type EffectsEdit = (effects: LayerEffects | undefined) => LayerEffects | undefined;

/** What every editor of effects is given. */
export interface EffectsProps extends GestureCalls {
  readonly effects: LayerEffects | undefined;
  readonly onEdit: (edit: EffectsEdit) => void;
  /** Takes up the tool that aims the halftone */
  readonly onHalftoneTool?: (() => void) | undefined;
}

type Effect<Key extends EffectKey> = NonNullable<LayerEffects[Key]>;
type Change<Fields> = { readonly [Key in keyof Fields]?: Fields[Key] | undefined };

export const usualEffect = <Key extends EffectKey>(key: Key): Effect<Key> =>
  layerEffectKinds.find((kind) => kind.key === key)!.usual as Effect<Key>;

/** Lays the change over one effect, or over its usual settings where a layer never had it, and switches it on. */
export const withEffect =
  <Key extends EffectKey>(
    key: Key,
    change: Change<Effect<Key>> | ((effect: Effect<Key>) => Change<Effect<Key>>),
  ): EffectsEdit =>
  (effects = {}) => {
    const effect = (effects[key] ?? usualEffect(key)) as Effect<Key>;
    const patch = typeof change === "function" ? change(effect) : change;
    return patchRecord(effects, { [key]: patchRecord<Effect<Key>>(effect, { enabled: true, ...patch }) });
  };

/** Looks take the place of the effects that they name; the others stay. */
export const withLook =
  (look: LayerEffects): EffectsEdit =>
  (effects) => ({ ...effects, ...look });

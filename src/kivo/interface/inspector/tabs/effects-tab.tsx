/*
 * Lists a clip's effects as cards, adds new ones from the catalogue, and lets a card be switched,
 * moved down, reset or removed. EffectsTab pairs each stored effect with its definition, and
 * EffectCard turns the definition's parameters into rows and a source. Edits look the effect up by
 * id in the current clip, not by the place at which it was drawn. Keyframes lie apart from the
 * effect, in clip.keys under paths that begin with its id, so reset and remove have to clear them
 * too through withoutKeys.
 */
import { useMemo } from "react";
import { Icon, IconButton, Select, Switch } from "../../../../kit/index.ts";
import type { Row, RowValue } from "../../../../pickers/rows/row.ts";
import { Rows } from "../../../../pickers/rows/rows.tsx";
import { createEffect, EFFECTS, type EffectDef, effectById } from "../../../model/catalogs/effects.ts";
import { defaultsOf, type EffectParam, stepOfParam } from "../../../model/catalogs/parameters.ts";
import { updateClip } from "../../../model/operations/changes.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import { effectPath } from "../../../model/records/keyframe.ts";
import type { EffectInstance } from "../../../model/records/look.ts";
import { useKivo } from "../../editor/context.ts";
import { useClipSource, withSpecial } from "../clip-source.ts";

const offered = EFFECTS.map(({ id, group, name }) => ({ value: id, label: `${group} · ${name}` }));

/** The effects of the clip, in the order in which they act */
export function EffectsTab({ clip }: { readonly clip: KivoClip }) {
  const { change } = useKivo();
  // An effect whose type the catalogue does not know gets no card, but stays in clip.effects.
  const known = clip.effects.flatMap((effect) => {
    const definition = effectById(effect.type);
    return definition ? [{ effect, definition }] : [];
  });
  // The new effect goes to the end of the list and so acts last; a type without a definition
  // changes nothing. The select is held at its first option, so it works as a menu and the same
  // effect can be added twice in a row.
  const add = (type: string) => {
    const definition = effectById(type);
    if (!definition) return;
    const effect = createEffect(definition);
    change(
      (project) => updateClip(project, clip.id, (now) => ({ ...now, effects: [...now.effects, effect] })),
      `Add ${definition.name}`,
    );
  };
  return (
    <>
      <div className="vm3-rows kv-add">
        <Select
          label="Add effect"
          showLabel
          value=""
          options={[{ value: "", label: "Choose…" }, ...offered]}
          onChange={add}
        />
      </div>
      {!known.length && (
        <div className="kv-nothing">
          <Icon name="fx" size={24} />
          <p>No effects yet. Drag one from Effects onto a clip, or choose above.</p>
        </div>
      )}
      {known.map(({ effect, definition }) => (
        <EffectCard
          key={effect.id}
          clip={clip}
          effect={effect}
          definition={definition}
          isLast={effect === known.at(-1)!.effect}
        />
      ))}
    </>
  );
}

interface EffectCardProps {
  readonly clip: KivoClip;
  readonly effect: EffectInstance;
  readonly definition: EffectDef;
  readonly isLast: boolean;
}

function EffectCard({ clip, effect, definition, isLast }: EffectCardProps) {
  const editor = useKivo();
  const { id, enabled } = effect;
  const plain = useClipSource(clip.id);
  // Colour parameters are stored as numbers, but the colour row speaks in text such as #ff8000, so
  // their fields get a writer and a reader of their own. The other parameters pass through the
  // plain source.
  const { rows, source } = useMemo(() => {
    const { params } = definition;
    const field = ({ k }: EffectParam) => effectPath(id, k);
    const coloured = params.filter(({ color }) => color);
    // Writing drops the # and reads the rest in base 16: #ff8000 becomes 16744448, and text that
    // is no number becomes 0, which is black. Reading goes back: 255 gives ff, padded to #0000ff,
    // as #ff alone would not be a six-digit colour. Rounding comes first because toString(16)
    // would write out a fraction.
    const source = withSpecial(
      plain,
      editor,
      Object.fromEntries(
        coloured.map((param) => [
          field(param),
          (project, value: RowValue) =>
            updateClip(project, clip.id, (now) =>
              withEffect(now, id, (one) => ({
                ...one,
                params: { ...one.params, [param.k]: Number.parseInt(String(value).slice(1), 16) || 0 },
              })),
            ),
        ]),
      ),
      Object.fromEntries(
        coloured.map((param) => [
          field(param),
          () =>
            `#${Math.round(Number(plain.read(field(param))))
              .toString(16)
              .padStart(6, "0")}`,
        ]),
      ),
    );
    return { rows: params.map((param) => rowOf(param, field(param))), source };
  }, [clip.id, id, definition, editor, plain]);
  const edit = (work: (now: KivoClip) => KivoClip, name: string) =>
    editor.change((project) => updateClip(project, clip.id, work), name);
  // Finds the place anew, as the list may have changed since the card was drawn. From [A, B, C]
  // with A at 0, the first toSpliced gives [B, C] and the second puts A back at 1: [B, A, C]. Both
  // return copies, so the old array stays untouched.
  const moveDown = (now: KivoClip): KivoClip => {
    const place = now.effects.findIndex((one) => one.id === id);
    const effects = now.effects.toSpliced(place, 1).toSpliced(place + 1, 0, now.effects[place]!);
    return { ...now, effects };
  };
  return (
    <section className={`kv-card ${enabled ? "" : "off"}`} aria-label={definition.name}>
      <header>
        <Switch
          label={definition.name}
          hideLabel
          checked={enabled}
          onChange={(on) =>
            edit((now) => withEffect(now, id, (one) => ({ ...one, enabled: on })), "Toggle effect")
          }
        />
        <b>{definition.name}</b>
        <IconButton
          small
          icon="chevron-down"
          label="Move down"
          disabled={isLast}
          onClick={() => edit(moveDown, "Reorder")}
        />
        <IconButton
          small
          icon="reset"
          label="Reset"
          onClick={() =>
            edit(
              (now) =>
                withoutKeys(
                  withEffect(now, id, (one) => ({ ...one, params: defaultsOf(definition.params) })),
                  `fx.${id}.`,
                ),
              "Reset effect",
            )
          }
        />
        <IconButton
          small
          icon="trash"
          label="Remove"
          onClick={() =>
            edit(
              (now) =>
                withoutKeys({ ...now, effects: now.effects.filter((one) => one.id !== id) }, `fx.${id}.`),
              "Remove effect",
            )
          }
        />
      </header>
      {definition.note && <p className="vm3-hint">{definition.note}</p>}
      <Rows rows={rows} source={source} />
    </section>
  );
}

/**
 * A colour flag wins over options, and options over a plain number. A choice stores the option's
 * place in the list, not its text, so reordering a definition's options would change what stored
 * clips mean.
 */
function rowOf(param: EffectParam, field: string): Row {
  const { label, options, color, min, max, def } = param;
  if (color) return { kind: "colour", label, field, name: "Effect colour" };
  if (options)
    return {
      kind: "choice",
      label,
      field,
      name: "Effect",
      options: options.map((option, place) => ({ value: place, label: option })),
    };
  const step = stepOfParam(param);
  // Two decimals appear only for a step other than 1 over a range of at most 20. With such a step,
  // 0 to 1 shows two digits, while -180 to 180 shows none.
  const digits = step === 1 || max - min > 20 ? 0 : 2;
  return { label, field, min, max, step, reset: def, digits, keyed: true, name: "Change" };
}

const withEffect = (
  clip: KivoClip,
  id: string,
  work: (effect: EffectInstance) => EffectInstance,
): KivoClip => ({ ...clip, effects: clip.effects.map((one) => (one.id === id ? work(one) : one)) });

/** The clip without the keyframes of all paths that begin so */
export const withoutKeys = (clip: KivoClip, beginning: string): KivoClip => ({
  ...clip,
  keys: Object.fromEntries(Object.entries(clip.keys).filter(([path]) => !path.startsWith(beginning))),
});

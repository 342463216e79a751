import { useState } from "react";
import { Button, Icon, IconButton, MenuList, Popover } from "../../kit/index.ts";
import { LookGrid } from "../../pickers/parts/look-grid.tsx";
import { EffectEditor } from "./effect-editor.tsx";
import { type EffectKey, type EffectsProps, withEffect, withLook } from "./effect-edits.ts";
import { layerEffectKinds } from "./effect-kinds.ts";
import { layerStylePresets } from "./effect-looks.ts";
import { effectLooks } from "./effect-sample.ts";
import "./effects.css";

interface EffectsListProps extends EffectsProps {
  /** Shows an effect, or all of them, in the layer style; absent while that can't be opened */
  readonly onOpenStyle?: ((page?: EffectKey) => void) | undefined;
}

const looks = effectLooks(layerStylePresets);

/** What the layer has, each to be switched off and on and set right here, and what can be added. */
export function EffectsList({ onOpenStyle, ...props }: EffectsListProps) {
  const { effects, onEdit } = props;
  const [open, setOpen] = useState<EffectKey | null>(null);
  const shown = layerEffectKinds.filter(({ key }) => effects?.[key] || key === open);
  const others = layerEffectKinds.filter((kind) => !shown.includes(kind));
  const toggle = (key: EffectKey) => setOpen(open === key ? null : key);
  return (
    <div className="vm3-effects">
      {shown.map(({ key, label }) => {
        const on = effects?.[key]?.enabled === true;
        return (
          <div key={key} className={`vm3-effect ${on ? "on" : ""}`}>
            <div className="vm3-effect-line">
              <IconButton
                small
                icon={on ? "eye" : "eye-off"}
                label={`${on ? "Hide" : "Show"} ${label}`}
                onClick={() => onEdit(withEffect(key, { enabled: !on }))}
              />
              <button type="button" onClick={() => (onOpenStyle ? onOpenStyle(key) : toggle(key))}>
                {label}
              </button>
              <button
                type="button"
                aria-label={`${label} settings`}
                aria-expanded={open === key}
                title={`${label} settings`}
                onClick={() => toggle(key)}
              >
                <Icon name={open === key ? "chevron-down" : "chevron"} size={14} />
              </button>
            </div>
            {open === key && <EffectEditor kind={key} {...props} />}
          </div>
        );
      })}
      <div className="vm3-chips">
        {others.length > 0 && (
          <Popover icon="plus" label="Effect" title="Add an effect">
            {(close) => (
              <MenuList
                close={close}
                items={others.map(({ key, label }) => ({
                  label,
                  action: () => {
                    onEdit(withEffect(key, {}));
                    setOpen(key);
                  },
                }))}
              />
            )}
          </Popover>
        )}
        <Popover icon="sparkle" label="Looks" title="Pick a look…">
          {(close) => (
            <div className="vm3-effect-looks">
              <LookGrid
                label="Looks"
                looks={looks}
                onPick={(name) => {
                  onEdit(withLook(layerStylePresets.find((look) => look.name === name)!.effects));
                  close();
                }}
              />
            </div>
          )}
        </Popover>
        {onOpenStyle && (
          <Button kind="quiet" icon="fx" onClick={() => onOpenStyle()}>
            Layer style…
          </Button>
        )}
      </div>
    </div>
  );
}

import { type KeyboardEvent, useRef, useState } from "react";
import { isTextField } from "../../base/text-field.ts";
import { Floating, Icon, mixedTitle } from "../../kit/index.ts";
import { addRecentFont } from "../../render/text/fonts/recent-fonts.ts";
import { FontList, faceOf } from "./font-list.tsx";
import "./font-picker.css";

interface FontPickerProps {
  readonly value: string;
  readonly onChange: (family: string) => void;
  readonly notify?: ((text: string) => void) | undefined;
  /** Families that the design uses */
  readonly used?: readonly string[];
  readonly disabled?: boolean;
  /** The selected texts differ. */
  readonly mixed?: boolean;
}

/** Letters look for a font also after something else was pressed here: no tool behind the list is meant. */
function typeToSearch(event: KeyboardEvent<HTMLElement>): void {
  const { key, ctrlKey, metaKey, altKey, target, currentTarget } = event;
  if (key.length > 1 || key === " " || ctrlKey || metaKey || altKey || isTextField(target)) return;
  event.stopPropagation();
  currentTarget.querySelector("input")!.focus();
}

/** Shows the family in its own face, and all others in theirs. */
export function FontPicker({ value, onChange, notify, used = [], disabled, mixed }: FontPickerProps) {
  const [open, setOpen] = useState(false);
  const button = useRef<HTMLButtonElement>(null);
  const choose = (family: string) => {
    addRecentFont(family);
    onChange(family);
  };
  return (
    <div className={`vm3-font ${disabled ? "off" : ""}`}>
      <button
        type="button"
        ref={button}
        className={`vm3-field ${mixed ? "mixed" : ""}`}
        aria-haspopup="dialog"
        aria-expanded={open}
        aria-label={`Font: ${value}`}
        title={mixed ? mixedTitle("Font") : undefined}
        disabled={disabled}
        onClick={() => setOpen(!open)}
        onKeyDown={(event) => event.key === "ArrowDown" && setOpen(true)}
      >
        <span style={{ fontFamily: faceOf(value) }}>{value}</span>
        <Icon name="chevron-down" size={16} />
      </button>
      {open && (
        <Floating
          anchor={button}
          className="vm3-font-body"
          role="dialog"
          aria-label="Fonts"
          onClose={() => setOpen(false)}
          tabIndex={-1}
          data-hears-keys
          onKeyDown={typeToSearch}
        >
          <FontList
            value={value}
            used={used}
            notify={notify}
            onChoose={choose}
            onClose={() => setOpen(false)}
          />
        </Floating>
      )}
    </div>
  );
}

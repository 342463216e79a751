/*
 * Renders a button that opens a floating list of blend modes and lets the owner try a mode before
 * choosing it. Pointing at an option or focusing it reports it through onPreview, and leaving the
 * list or closing it reports null. The list moves the real DOM focus, so the arrow keys preview
 * modes just as the pointer does.
 */
import { type KeyboardEvent, useEffect, useRef, useState } from "react";
import { blendModeGroups, blendModeLabel } from "../../design/blend-modes.ts";
import type { BlendMode } from "../../design/records/index.ts";
import { Floating, Icon } from "../../kit/index.ts";
import "./blend-mode-picker.css";

interface BlendModePickerProps {
  /**
   * With undefined the list marks "normal" as the selected option.
   */
  readonly value: BlendMode | undefined;
  /** The mode pointed at, to be shown on the canvas; null when that is over */
  readonly onPreview: (mode: BlendMode | null) => void;
  readonly onChange: (mode: BlendMode) => void;
  readonly disabled?: boolean;
}

/** Shows each mode on the work while it is pointed at. */
export function BlendModePicker({ value, onPreview, onChange, disabled }: BlendModePickerProps) {
  const [open, setOpen] = useState(false);
  const button = useRef<HTMLButtonElement>(null);
  // The button, the floating frame and a choice all close through here, so the trial is called off
  // along with the list.
  const close = () => {
    setOpen(false);
    onPreview(null);
  };
  return (
    <div className={`vm3-blend ${disabled ? "off" : ""}`}>
      <button
        type="button"
        ref={button}
        className="vm3-field"
        aria-haspopup="listbox"
        aria-expanded={open}
        aria-label={`Blend mode: ${blendModeLabel(value)}`}
        disabled={disabled}
        onClick={() => (open ? close() : setOpen(true))}
        onKeyDown={(event) => event.key === "ArrowDown" && setOpen(true)}
      >
        {blendModeLabel(value)}
        <Icon name="chevron-down" size={16} />
      </button>
      {open && (
        <Floating anchor={button} onClose={close}>
          <BlendList
            value={value || "normal"}
            width={button.current?.offsetWidth}
            onPreview={onPreview}
            onChoose={(mode) => {
              // The choice is reported before close sends null, so the owner has the new value by
              // the time the trial ends.
              onChange(mode);
              close();
            }}
          />
        </Floating>
      )}
    </div>
  );
}

interface BlendListProps {
  readonly value: BlendMode;
  readonly width: number | undefined;
  readonly onPreview: (mode: BlendMode | null) => void;
  readonly onChoose: (mode: BlendMode) => void;
}

function BlendList({ value, width, onPreview, onChoose }: BlendListProps) {
  const list = useRef<HTMLDivElement>(null);
  const press = (event: KeyboardEvent) => {
    const options = [...list.current!.querySelectorAll("button")];
    const at = options.indexOf(document.activeElement as HTMLButtonElement);
    // With 5 options, ArrowDown on the last gives 5 % 5 = 0, the first; ArrowUp on the first gives
    // -1, which at() reads as the last.
    const next = { ArrowDown: at + 1, ArrowUp: at - 1, Home: 0, End: options.length - 1 }[event.key];
    // Compared with undefined because 0 is a valid target. Enter and other keys pass on to the
    // focused button.
    if (next === undefined) return;
    event.preventDefault();
    event.stopPropagation();
    options.at(next % options.length)?.focus();
  };
  // Runs once on mounting. The focus also fires onFocus, so opening the list previews the current
  // mode at once.
  useEffect(() => list.current!.querySelector<HTMLElement>(".active")?.focus(), []);
  return (
    <div
      ref={list}
      className="vm3-blend-list"
      role="listbox"
      aria-label="Blend mode"
      style={{ width }}
      onKeyDown={press}
      onPointerLeave={() => onPreview(null)}
    >
      {blendModeGroups.map((group) => (
        <div key={group.name} role="group" aria-label={group.name}>
          {group.modes.map((mode) => (
            <button
              type="button"
              key={mode}
              role="option"
              aria-selected={mode === value}
              className={mode === value ? "active" : ""}
              tabIndex={-1}
              onPointerEnter={() => onPreview(mode)}
              onFocus={() => onPreview(mode)}
              onClick={() => onChoose(mode)}
            >
              {blendModeLabel(mode)}
            </button>
          ))}
        </div>
      ))}
    </div>
  );
}

import { type KeyboardEvent, type ReactNode, useEffect, useRef } from "react";
import "./segments.css";

export interface SegmentedOption<Value extends string> {
  readonly value: Value;
  /** Text or an icon */
  readonly label: ReactNode;
  readonly title?: string;
  readonly disabled?: boolean;
}

export interface SegmentedControlProps<Value extends string> {
  readonly value: Value;
  readonly options: readonly SegmentedOption<Value>[];
  readonly onChange: (value: Value) => void;
  /** Accessible name of the group */
  readonly label: string;
  readonly disabled?: boolean;
  /** Tell assistive technology of radio buttons, not of pressed ones. */
  readonly radio?: boolean;
}

/** One of a few, all in sight; the chosen one lights its piece of the line. */
export function SegmentedControl<Value extends string>(props: SegmentedControlProps<Value>) {
  const { value, options, onChange, label, disabled, radio } = props;
  return (
    <div className="vm3-segmented" role={radio ? "radiogroup" : "group"} aria-label={label} data-arrows>
      {options.map((option) => (
        <button
          type="button"
          key={option.value}
          className={option.value === value ? "active" : ""}
          role={radio ? "radio" : undefined}
          aria-checked={radio ? option.value === value : undefined}
          aria-pressed={radio ? undefined : option.value === value}
          aria-label={typeof option.label === "string" ? undefined : option.title}
          title={option.title}
          disabled={disabled || option.disabled}
          onClick={() => onChange(option.value)}
        >
          {option.label}
        </button>
      ))}
    </div>
  );
}

interface TabsProps<Value extends string> extends SegmentedControlProps<Value> {
  /** Buttons at the right end of the bar */
  readonly children?: ReactNode;
  readonly className?: string;
}

/** The heads of panels that share a place. Left and right go through them. */
export function Tabs<Value extends string>(props: TabsProps<Value>) {
  const { value, options, onChange, label, children, className = "" } = props;
  const bar = useRef<HTMLDivElement>(null);
  // Where a key from elsewhere chose another tab, the focus ring must not stay on the old one.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the value stands for what is selected in the page
  useEffect(() => {
    const tabs = bar.current!;
    if (tabs.contains(document.activeElement))
      tabs.querySelector<HTMLElement>("[aria-selected=true]")?.focus();
  }, [value]);
  // With none chosen, Tab still needs a way in.
  const reachable = options.some((option) => option.value === value) ? value : options[0]?.value;
  const step = (event: KeyboardEvent) => {
    const next = moveFocus(event);
    if (next !== null) onChange(options.filter((option) => !option.disabled)[next].value);
  };
  return (
    <div className={`vm3-tabs ${className}`}>
      <div role="tablist" aria-label={label} ref={bar} onKeyDown={step}>
        {options.map((option) => (
          <button
            type="button"
            role="tab"
            key={option.value}
            aria-selected={option.value === value}
            tabIndex={option.value === reachable ? 0 : -1}
            title={option.title}
            disabled={option.disabled}
            onClick={({ currentTarget }) => {
              // Where the bar is too narrow for all, the chosen one is whole.
              currentTarget.scrollIntoView({ block: "nearest", inline: "nearest" });
              onChange(option.value);
            }}
          >
            {option.label}
          </button>
        ))}
      </div>
      {children}
    </div>
  );
}

/** Arrows go round the buttons of the group. Gives the index arrived at, or null. */
function moveFocus(event: KeyboardEvent): number | null {
  const way = { ArrowRight: 1, ArrowLeft: -1 }[event.key];
  if (!way) return null;
  const buttons = [...event.currentTarget.querySelectorAll<HTMLElement>("button:not(:disabled)")];
  const at = buttons.indexOf(document.activeElement as HTMLElement);
  if (at < 0) return null;
  event.preventDefault();
  event.stopPropagation();
  const next = (at + way + buttons.length) % buttons.length;
  buttons[next].focus();
  return next;
}

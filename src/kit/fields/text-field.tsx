import { type InputHTMLAttributes, type Ref, useRef, useState } from "react";
import { Icon } from "../icons/icon.tsx";
import type { IconName } from "../icons/icon-name.ts";
import "./field.css";
import "./text-field.css";

type NativeInput = Omit<
  InputHTMLAttributes<HTMLInputElement>,
  "value" | "onChange" | "type" | "size" | "className"
>;

interface TextFieldProps extends NativeInput {
  /** The accessible name; also shown before the text unless an icon or a placeholder says enough */
  readonly label: string;
  readonly value: string;
  readonly onChange: (text: string) => void;
  readonly icon?: IconName;
  readonly hideLabel?: boolean;
  /** Before the text even though there is a placeholder */
  readonly showLabel?: boolean;
  /** Report once, on Enter or when the field is left; Escape then drops what was typed. */
  readonly whenLeft?: boolean;
  readonly type?: "text" | "search" | "email" | "url" | "password" | "date" | "time";
  readonly className?: string;
  readonly ref?: Ref<HTMLInputElement>;
}

/** One line of text on its hairline. */
export function TextField(props: TextFieldProps) {
  const {
    label,
    value,
    onChange,
    icon,
    hideLabel,
    showLabel = !hideLabel && !icon && !props.placeholder,
    whenLeft,
    className = "",
    onKeyDown,
    onBlur,
    ...rest
  } = props;
  const [typed, setTyped] = useState<string | null>(null);
  const dropped = useRef(false);
  const isSearching = rest.type === "search" && value !== "";

  return (
    <label className={`vm3-text vm3-field ${rest.disabled ? "off" : ""} ${className}`}>
      {icon && <Icon name={icon} size={16} />}
      {showLabel && <span>{label}</span>}
      <input
        aria-label={label}
        autoComplete="off"
        spellCheck={false}
        {...rest}
        data-editing={typed !== null || isSearching || undefined}
        value={typed ?? value}
        onChange={(event) => (whenLeft ? setTyped : onChange)(event.currentTarget.value)}
        onBlur={(event) => {
          if (!dropped.current && typed !== null && typed !== value) onChange(typed);
          dropped.current = false;
          setTyped(null);
          onBlur?.(event);
        }}
        onKeyDown={(event) => {
          onKeyDown?.(event);
          if (event.key === "Escape" && isSearching && !event.defaultPrevented) {
            // Only the search ends, not the dialog that it is in.
            event.preventDefault();
            event.stopPropagation();
            onChange("");
          }
          if (event.defaultPrevented) return;
          // Whoever has found what she looked for has the studio's keys back.
          if (event.key !== "Escape" && !(whenLeft && event.key === "Enter")) return;
          if (event.key === "Escape" && typed !== null) {
            event.stopPropagation();
            dropped.current = true;
          }
          event.currentTarget.blur();
        }}
      />
    </label>
  );
}

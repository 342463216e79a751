import type { ButtonHTMLAttributes, Ref } from "react";
import { Icon } from "../icons/icon.tsx";
import type { IconName } from "../icons/icon-name.ts";
import "./button.css";

type NativeButton = Omit<ButtonHTMLAttributes<HTMLButtonElement>, "type"> & {
  readonly ref?: Ref<HTMLButtonElement>;
};

interface ButtonProps extends NativeButton {
  /** `primary`: the one thing this screen is for. `danger`: loses something. `quiet`: no line, no box. */
  readonly kind?: "plain" | "primary" | "danger" | "quiet";
  readonly icon?: IconName;
  readonly submit?: boolean;
}

export function Button({ kind = "plain", icon, submit, className = "", children, ...rest }: ButtonProps) {
  return (
    <button type={submit ? "submit" : "button"} className={`vm3-button ${kind} ${className}`} {...rest}>
      {icon && <Icon name={icon} size={16} />}
      {children}
    </button>
  );
}

interface IconButtonProps extends NativeButton {
  readonly icon: IconName;
  /** The accessible name, and the tooltip unless `title` says more */
  readonly label: string;
  /** The key that does the same, shown in the tooltip: "Ctrl+G" */
  readonly keys?: string | undefined;
  /** Toggles only: on or off */
  readonly active?: boolean | undefined;
  /** As high as a line of a panel */
  readonly small?: boolean;
  readonly size?: number;
}

export function IconButton(props: IconButtonProps) {
  const { icon, label, keys, active, small, size = 16, className = "", title, ...rest } = props;
  return (
    <button
      type="button"
      className={`vm3-icon-button ${small ? "small" : ""} ${active ? "active" : ""} ${className}`}
      aria-label={label}
      aria-pressed={active}
      title={(title ?? label) + (keys ? ` (${keys})` : "")}
      {...rest}
    >
      <Icon name={icon} size={size} />
    </button>
  );
}

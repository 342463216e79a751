import { type ReactNode, useRef, useState } from "react";
import { Icon } from "../icons/icon.tsx";
import type { IconName } from "../icons/icon-name.ts";
import { Floating } from "./floating.tsx";
import "../commands/button.css";
import "./popover.css";

interface PopoverProps {
  readonly label: string;
  readonly icon?: IconName;
  readonly children: (close: () => void) => ReactNode;
  /** With "right" in it, the body keeps to the button's right edge. */
  readonly className?: string;
  readonly title?: string;
  /** Only the icon is seen; the label stays the accessible name. */
  readonly iconOnly?: boolean;
  readonly disabled?: boolean;
}

/** A button with a body that opens under it. */
export function Popover(props: PopoverProps) {
  const { label, icon, children, className = "", title, iconOnly, disabled } = props;
  const [open, setOpen] = useState(false);
  const button = useRef<HTMLButtonElement>(null);
  const close = () => setOpen(false);
  return (
    <div className={`vm3-popover ${className}`}>
      <button
        type="button"
        ref={button}
        className={iconOnly ? "vm3-icon-button" : "vm3-button quiet"}
        title={title ?? (iconOnly ? label : undefined)}
        aria-label={iconOnly ? label : undefined}
        aria-haspopup="true"
        aria-expanded={open}
        disabled={disabled}
        onClick={() => setOpen(!open)}
      >
        {icon && <Icon name={icon} size={16} />}
        {!iconOnly && label}
      </button>
      {open && (
        <Floating
          anchor={button}
          align={/\bright\b/.test(className) ? "end" : "start"}
          className="vm3-popover-body"
          onClose={close}
        >
          {children(close)}
        </Floating>
      )}
    </div>
  );
}

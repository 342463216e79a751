/*
 * Draws a native checkbox input as a check box or as a switch, through one inner component to
 * which the two give only a class name and a role. The caller owns the state: a click reports the
 * wanted value through `onChange`, and the input shows it when it comes back as `checked`.
 */
import { useEffect, useRef } from "react";
import "./check-box.css";

interface CheckBoxProps {
  readonly label: string;
  readonly checked: boolean;
  readonly onChange: (checked: boolean) => void;
  readonly disabled?: boolean;
  /** The selected things differ. */
  readonly mixed?: boolean;
  readonly title?: string;
  /**
   * The label then goes into `aria-label`, so the input keeps its name.
   */
  readonly hideLabel?: boolean;
}

export function CheckBox(props: CheckBoxProps) {
  return <Toggle {...props} className="vm3-check" />;
}

/** On or off, at once: the needle stands at one end of a short line. */
export function Switch(props: CheckBoxProps) {
  return <Toggle {...props} className="vm3-switch" role="switch" />;
}

function Toggle(props: CheckBoxProps & { readonly className: string; readonly role?: "switch" }) {
  const { label, checked, onChange, disabled, mixed = false, title, hideLabel, className, role } = props;
  const input = useRef<HTMLInputElement>(null);
  useEffect(() => {
    // HTML has no attribute for this, so it is set on the element after rendering.
    input.current!.indeterminate = mixed;
  }, [mixed]);
  return (
    <label className={`${className} ${disabled ? "off" : ""}`} title={title}>
      <input
        ref={input}
        type="checkbox"
        role={role}
        aria-label={hideLabel ? label : undefined}
        checked={checked}
        disabled={disabled}
        onChange={(event) => onChange(event.currentTarget.checked)}
      />
      {!hideLabel && label}
    </label>
  );
}

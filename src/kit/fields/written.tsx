import type { ReactNode, TextareaHTMLAttributes } from "react";
import "./written.css";

interface WrittenProps {
  readonly label: string;
  readonly children: ReactNode;
  /** Takes the height that is left */
  readonly fills?: boolean;
}

/** A field under its name: for what somebody writes, where short names beside a value would be too little. */
export function Written({ label, children, fills }: WrittenProps) {
  return (
    <div className={fills ? "vm3-written fills" : "vm3-written"}>
      <small>{label}</small>
      {children}
    </div>
  );
}

type NativeArea = Omit<TextareaHTMLAttributes<HTMLTextAreaElement>, "value" | "onChange" | "className">;

interface TextAreaProps extends NativeArea {
  readonly label: string;
  readonly value: string;
  readonly onChange: (text: string) => void;
}

/** Several lines of text on one hairline */
export function TextArea({ label, value, onChange, ...rest }: TextAreaProps) {
  return (
    <textarea
      className="vm3-area"
      aria-label={label}
      value={value}
      onChange={(event) => onChange(event.currentTarget.value)}
      {...rest}
    />
  );
}

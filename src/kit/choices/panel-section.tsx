import { type ReactNode, useState } from "react";
import { readStoredText, writeStoredText } from "../../base/stored-json.ts";
import { Icon } from "../icons/icon.tsx";
import type { IconName } from "../icons/icon-name.ts";
import "./panel-section.css";

interface PanelSectionProps {
  readonly title: string;
  readonly children: ReactNode;
  readonly defaultOpen?: boolean;
  /** Buttons at the right of the head */
  readonly actions?: ReactNode;
  /** Under which its open state is kept; without it the title */
  readonly id?: string;
  /** Forgets the user's choice: `defaultOpen` decides each time it appears, such as by whether anything is set in it. */
  readonly fresh?: boolean;
  readonly icon?: IconName;
}

/** A part of a panel that folds. What is folded away isn't built at all. */
export function PanelSection(props: PanelSectionProps) {
  return <Section key={props.id ?? props.title} {...props} />;
}

function Section(props: PanelSectionProps) {
  const { title, children, defaultOpen = true, actions, id = title, fresh, icon } = props;
  const key = `plimsa-vemble-section-${id}`;
  const [open, setOpen] = useState(() => {
    const stored = fresh ? null : readStoredText(key);
    return stored === null ? defaultOpen : stored === "1";
  });
  const toggle = () => {
    setOpen(!open);
    if (!fresh) writeStoredText(key, open ? "0" : "1");
  };
  return (
    <section className={`vm3-section ${open ? "open" : ""}`}>
      <header>
        <button type="button" aria-expanded={open} onClick={toggle}>
          <Icon name={open ? "chevron-down" : "chevron"} size={14} />
          {icon && <Icon name={icon} size={14} />}
          <b>{title}</b>
        </button>
        {actions && <div className="vm3-section-actions">{actions}</div>}
      </header>
      {open && <div className="vm3-section-body">{children}</div>}
    </section>
  );
}

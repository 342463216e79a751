import { type ReactNode, useLayoutEffect, useRef, useState } from "react";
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

const keyOf = (id: string): string => `plimsa-vemble-section-${id}`;

/** The section that shall be in sight as soon as it appears */
let led: string | null = null;

/** Opens these sections of a panel that is about to appear, and brings the last of them into sight. */
export function leadToSection(...ids: readonly string[]): void {
  for (const id of ids) writeStoredText(keyOf(id), "1");
  led = ids.at(-1) ?? null;
}

/** A part of a panel that folds. What is folded away isn't built at all. */
export function PanelSection(props: PanelSectionProps) {
  return <Section key={props.id ?? props.title} {...props} />;
}

function Section(props: PanelSectionProps) {
  const { title, children, defaultOpen = true, actions, id = title, fresh, icon } = props;
  const key = keyOf(id);
  const section = useRef<HTMLElement>(null);
  const [open, setOpen] = useState(() => {
    const stored = fresh ? null : readStoredText(key);
    return stored === null ? defaultOpen : stored === "1";
  });
  const justOpened = useRef(false);
  useLayoutEffect(() => {
    if (!open || !justOpened.current) return;
    justOpened.current = false;
    // Of one that is taller than the panel, the head stays in sight.
    section.current?.scrollIntoView({ block: "nearest" });
    section.current?.firstElementChild?.scrollIntoView({ block: "nearest" });
  }, [open]);
  const toggle = () => {
    justOpened.current = !open;
    setOpen(!open);
    if (!fresh) writeStoredText(key, open ? "0" : "1");
  };
  useLayoutEffect(() => {
    if (led !== id) return;
    led = null;
    // The panel around it goes to its top when it appears.
    requestAnimationFrame(() => section.current?.scrollIntoView());
  }, [id]);
  return (
    <section className={`vm3-section ${open ? "open" : ""}`} ref={section}>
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

import type { ReactNode } from "react";
import { Icon } from "../icons/icon.tsx";
import type { IconName } from "../icons/icon-name.ts";
import { Modal } from "./modal.tsx";
import "./sections-modal.css";

export interface DialogSection<ID extends string> {
  readonly id: ID;
  readonly label: string;
  readonly icon: IconName;
  /** A number or a mark behind the label */
  readonly badge?: ReactNode;
}

interface SectionsModalProps<ID extends string> {
  readonly title: string;
  readonly sections: readonly DialogSection<ID>[];
  readonly shown: ID;
  readonly onShow: (id: ID) => void;
  readonly onClose: () => void;
  /** The shown section, headed by its label unless `heading` says else */
  readonly children: ReactNode;
  readonly heading?: string;
  readonly className?: string;
}

/** A large dialog of several pages: their names at the left, the shown one at the right. */
export function SectionsModal<ID extends string>(props: SectionsModalProps<ID>) {
  const { title, sections, shown, onShow, onClose, children, heading, className = "" } = props;
  return (
    <Modal title={title} onClose={onClose} className={`vm3-sections-modal ${className}`}>
      <nav aria-label={title}>
        {sections.map(({ id, label, icon, badge }) => (
          <button
            type="button"
            key={id}
            aria-current={id === shown ? "page" : undefined}
            onClick={() => onShow(id)}
          >
            <Icon name={icon} size={16} />
            {label}
            {badge !== undefined && <small>{badge}</small>}
          </button>
        ))}
      </nav>
      <main key={shown}>
        <h3>{heading ?? sections.find(({ id }) => id === shown)?.label}</h3>
        {children}
      </main>
    </Modal>
  );
}

import { Icon, type IconName } from "../../../../kit/index.ts";

interface InspectorHeaderProps {
  readonly icon: IconName;
  readonly name: string;
  readonly kind?: string;
  readonly label?: string;
  readonly onRename: (name: string) => void;
}

/** It takes any name, an empty one too. */
export const InspectorHeader = ({ icon, name, kind, label = "Name", onRename }: InspectorHeaderProps) => (
  <header className="bv-head">
    <Icon name={icon} size={16} />
    <input aria-label={label} value={name} onChange={({ currentTarget }) => onRename(currentTarget.value)} />
    {kind && <small>{kind}</small>}
  </header>
);

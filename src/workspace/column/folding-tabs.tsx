import { IconButton, Tabs } from "../../kit/index.ts";

interface FoldingTabsProps<Value extends string> {
  readonly label: string;
  /** Null: folded */
  readonly value: Value | null;
  readonly options: readonly { readonly value: Value; readonly label: string }[];
  /** Null when the tab that is open was pressed */
  readonly onChange: (value: Value | null) => void;
  readonly fold: string;
  readonly foldTitle?: string;
  readonly onFold: () => void;
}

/** Tabs over something that can be folded away, also by a press on the open tab. */
export function FoldingTabs<Value extends string>(props: FoldingTabsProps<Value>) {
  const { label, value, options, onChange, fold, foldTitle, onFold } = props;
  return (
    <Tabs
      label={label}
      value={(value ?? "") as Value}
      options={options}
      onChange={(next) => onChange(next === value ? null : next)}
    >
      <IconButton
        small
        icon={value === null ? "chevron" : "chevron-down"}
        size={14}
        label={fold}
        title={foldTitle ?? fold}
        onClick={onFold}
      />
    </Tabs>
  );
}

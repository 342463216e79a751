import type { InputHTMLAttributes, Ref } from "react";

interface FileInputProps extends Omit<InputHTMLAttributes<HTMLInputElement>, "type" | "value" | "onChange"> {
  readonly onFiles: (files: readonly [File, ...File[]]) => void;
  readonly ref?: Ref<HTMLInputElement>;
}

/** Opens the system's dialog for files, mostly hidden behind a button. */
export const FileInput = ({ onFiles, ...rest }: FileInputProps) => (
  <input
    {...rest}
    type="file"
    onChange={({ currentTarget }) => {
      const [first, ...others] = currentTarget.files ?? [];
      // The same file can be chosen again.
      currentTarget.value = "";
      if (first) onFiles([first, ...others]);
    }}
  />
);

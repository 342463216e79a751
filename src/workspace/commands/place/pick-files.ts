/** Opens the system's file chooser; cancelling calls nothing. */
export function pickFiles(
  accept: string,
  multiple: boolean,
  onFiles: (files: readonly File[]) => void,
): void {
  const input = Object.assign(document.createElement("input"), { type: "file", accept, multiple });
  input.onchange = () => {
    if (input.files?.length) onFiles([...input.files]);
  };
  input.click();
}

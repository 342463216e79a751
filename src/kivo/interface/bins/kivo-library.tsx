/** The bins: media, titles, transitions, effects and sounds */
export function KivoLibrary() {
  return <section aria-label="Library" />;
}

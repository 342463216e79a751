/** The tracks with their tools, or the graph editor in their place */
export function KivoTimeline() {
  return <section aria-label="Timeline" />;
}

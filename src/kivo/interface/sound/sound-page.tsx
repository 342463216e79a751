/** The mixer, and what shapes the sound of the chosen track */
export function SoundPage() {
  return <main className="kv-sound-page" />;
}

/** "north-east outlet" is "North East Outlet", "issueID" is "Issue ID". Letters keep their accents. */
export function startCase(text: string): string {
  const words = text.replace(/['’]/g, '').match(/\p{Lu}?[\p{Ll}\p{Lo}\p{M}]+|\p{Lu}+(?!\p{Ll})|\p{N}+/gu) ?? [];
  return words.map((word) => word.charAt(0).toUpperCase() + word.slice(1)).join(' ');
}

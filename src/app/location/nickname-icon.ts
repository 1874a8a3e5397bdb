const icons: Record<string, string | undefined> = { Casa: 'home-outline', Trabalho: 'briefcase-outline' };

/** The icon for the nickname of an address; `other` is for names that the customer made up. */
export function nicknameIcon(nickname: string | null, other = 'location-outline'): string {
  return icons[nickname ?? ''] ?? other;
}

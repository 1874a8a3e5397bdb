const icons: Record<string, string | undefined> = { Casa: 'home-outline', Trabalho: 'briefcase-outline' };

/** The icon of an address that the customer calls so; `other` stands for his own names. */
export function nicknameIcon(nickname: string | null, other = 'location-outline'): string {
  return icons[nickname ?? ''] ?? other;
}

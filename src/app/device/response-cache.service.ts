import { Injectable } from '@angular/core';

interface Entry {
  answer: unknown;
  group: string;
  expires: number;
}

/** Answers of slow servers, kept for a while. They may be personal, so they live in memory only. */
@Injectable({ providedIn: 'root' })
export class ResponseCacheService {
  private readonly entries = new Map<string, Entry>();

  get<T>(key: string): T | undefined {
    const entry = this.entries.get(key);
    if (!entry || entry.expires <= Date.now()) return undefined;
    return entry.answer as T;
  }

  set(key: string, answer: unknown, seconds: number, group = ''): void {
    this.entries.set(key, { answer, group, expires: Date.now() + seconds * 1000 });
  }

  clearGroup(group: string): void {
    for (const [key, entry] of this.entries) if (entry.group === group) this.entries.delete(key);
  }
}

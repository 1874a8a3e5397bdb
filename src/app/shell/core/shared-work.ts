/**
 * For a read that several callers may ask for at once: while the work for a key runs, all who ask with that key get its
 * answer.
 */
export class SharedWork<Key, Answer> {
  private readonly running = new Map<Key, Promise<Answer>>();

  run(key: Key, work: () => Promise<Answer>): Promise<Answer> {
    const running = this.running.get(key);
    if (running) return running;
    const answer = work();
    this.running.set(key, answer);
    const end = () => this.running.delete(key);
    answer.then(end, end);
    return answer;
  }

  get isRunning(): boolean {
    return this.running.size > 0;
  }
}

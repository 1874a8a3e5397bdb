import { oneAtATime } from './one-at-a-time';

it('ignores a second tap, and is free again after a failure', async () => {
  const saving = oneAtATime();
  const save = vi.fn().mockRejectedValueOnce(new Error('Refused')).mockResolvedValue('saved');
  const first = saving.run(save);
  expect(saving.busy()).toBe(true);
  expect(await saving.run(save)).toBeUndefined();
  await expect(first).rejects.toThrow('Refused');
  expect(await saving.run(save)).toBe('saved');
  expect(save).toHaveBeenCalledTimes(2);
});

import { testPhone } from '../../../testing/test-phone';
import { oneAtATime } from './one-at-a-time';
import { dropped } from './personal-data.service';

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

it("doesn't keep the next person waiting for the work of the last", async () => {
  const saving = oneAtATime();
  void saving.run(dropped);
  await testPhone().personalData.forget();
  expect(await saving.run(async () => 'saved')).toBe('saved');
});

/*
 * Fixes the exact sequence of the random generator, since equal seeds must give equal numbers. Its
 * state is three integers, in the order seed, step and round, and a generator built from them
 * continues the sequence.
 */
namespace Pavuro.Model.Tests;

public class RandomGeneratorTest
{
    [Fact]
    public void RandomGenerator_SameSeed_ReturnsSameSequence()
    {
        var random = new RandomGenerator(1);
        Assert.Equal([0x5E080E4E, 0x10B53F59, unchecked((int)0xFDDD9B2B)],
            [random.GetNewRandom(), random.GetNewRandom(), random.GetNewRandom()]);
        Assert.Equal([1, 4, 1], random.ToIntArray());
        Assert.Equal("Seed 1. Round 1. Step 4.", random.ToString());

        random = new RandomGenerator(1);
        Assert.Equal([1, 0, 0], [random.Range(0, 3), random.Range(0, 3), random.Range(0, 3)]);
    }

    [Fact]
    public void RandomGenerator_After256Steps_StartsNewRound()
    {
        // Step 255 is the last of a round. The next number moves the state to step 0 of round 2.
        var random = new RandomGenerator(7, 255, 1);
        random.GetNewRandom();
        Assert.Equal([7, 0, 2], random.ToIntArray());
        Assert.Equal(unchecked((int)0xF67D0DEB), random.GetNewRandom());
        Assert.Equal([7, 1, 2], random.ToIntArray());
    }

    [Fact]
    public void Range_Empty_Throws()
    {
        var random = new RandomGenerator(5);
        Assert.Equal("max must be greater than min", Assert.Throws<ArgumentException>(() => random.Range(5, 5)).Message);
        // A refused range must not use up a number, while a range with a single value does.
        Assert.Equal([5, 1, 1], random.ToIntArray());
        Assert.Equal(0, random.Range(0, 1));
        Assert.Equal([5, 2, 1], random.ToIntArray());
        // This range is wider than int.MaxValue, so its width overflows an int. The upper end is
        // excluded.
        Assert.InRange(random.Range(int.MinValue, int.MaxValue), int.MinValue, int.MaxValue - 1);
    }
}

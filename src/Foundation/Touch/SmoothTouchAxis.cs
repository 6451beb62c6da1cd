namespace Pavuro.Foundation;

/// <summary>The average velocity of a finger during the last frames.</summary>
/// <param name="sampleLength">One more than the number of frames that are averaged.</param>
public sealed class SmoothTouchAxis(int sampleLength)
{
    readonly Queue<Vector3> prevVelocities = new(sampleLength);

    public void Reset() => prevVelocities.Clear();

    /// <summary>Adds this frame's movement and returns the smoothed one.</summary>
    public Vector3 UpdateSmoothVelocity(Vector3 movement)
    {
        float seconds = Time.Delta;
        if (seconds <= 0)
            return Vector3.Zero;
        prevVelocities.Enqueue(movement / seconds);
        while (prevVelocities.Count >= sampleLength)
            prevVelocities.Dequeue();
        var sum = Vector3.Zero;
        foreach (var velocity in prevVelocities)
            sum += velocity;
        return sum / prevVelocities.Count * seconds;
    }
}

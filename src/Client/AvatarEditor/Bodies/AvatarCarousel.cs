using Pavuro.Client.Avatars;

namespace Pavuro.Client.AvatarEditor;

/// <summary>
/// Slides the avatars past the visible position one after another, in the shorter direction, until the selected one is there.
/// </summary>
public sealed class AvatarCarousel : Component
{
    /// <summary>
    /// In steps per second. The last step slows down after the fraction <see cref="SlowFrom"/>, to the fraction <see cref="EndSpeed"/> of
    /// the speed.
    /// </summary>
    const float Speed = 2, SlowFrom = 0.8f, EndSpeed = 0.01f, Slowing = (1 - EndSpeed * SlowFrom) / (1 - SlowFrom);

    /// <summary>Too small to be visible.</summary>
    const float MinScale = 0.02f;

    static readonly Vector3 distance = new(8, 0, 0);

    int current = -1, target = -1;
    float time;
    bool isForward = true;

    public IReadOnlyList<QBBody> Bodies { get; set; } = [];

    public Vector3 Place { get; set; }

    /// <summary>Called for every avatar that has left the visible position.</summary>
    public event Action<QBBody>? Left;

    /// <summary>Whether the forward direction is shorter.</summary>
    public static bool GoesForward(int from, int to, int count) => (to - from + count) % count < (from - to + count) % count;

    /// <param name="from">The avatar that is currently visible, if nothing is moving.</param>
    public void TurnTo(int from, int to)
    {
        if (current < 0)
        {
            if (from == to)
                return;
            (current, time, isForward) = (from, 0, GoesForward(from, to, Bodies.Count));
        }
        else if (current == to || GoesForward(current, to, Bodies.Count) != isForward)
        {
            // Reverses the direction from the current positions.
            (current, time, isForward) = (Next, 1 - time, !isForward);
        }
        target = to;
    }

    /// <summary>Stops immediately, without an animation.</summary>
    public void Stop() => (current, target, time) = (-1, -1, 0);

    protected override void Update()
    {
        if (current < 0)
            return;
        int next = Next;
        time += Time.Delta * Speed * (next == target && time > SlowFrom
            ? Slowing + time * (EndSpeed - Slowing)
            : Math.Max(1, Math.Abs(target - current)));
        var way = isForward ? distance : -distance;
        if (time <= 1)
        {
            Put(Bodies[current], way * time, 1 - time);
            Put(Bodies[next], way * (time - 1), time);
            return;
        }
        Put(Bodies[current], default, 1);
        Left?.Invoke(Bodies[current]);
        time = 0;
        current = next;
        if (next != target)
            return;
        Put(Bodies[next], default, 1);
        Stop();
    }

    int Next => (current + (isForward ? 1 : Bodies.Count - 1)) % Bodies.Count;

    void Put(QBBody body, Vector3 offset, float size)
    {
        body.WorldPosition = Place + offset;
        body.Scale = new(MathF.Max(size, MinScale));
        body.Visible = true;
    }
}

namespace Pavuro.Content;

/// <summary>
/// Flies through a test scene: the mouse turns, WASD, E and Q move, Shift speeds up, the number keys go to interesting positions, and N
/// goes to the next one.
/// </summary>
sealed class FlyingCamera : Component
{
    const float Speed = 12, DegreesPerPixel = 0.2f;

    /// <summary>The targets of the keys 1, 2 …: position, pitch and yaw.</summary>
    [Setting] internal (Vector3 Position, float Pitch, float Yaw)[] Places = [];

    float pitch, yaw;
    int at;

    protected override void Start()
    {
        if (Places.Length > 0)
            GoTo(0);
    }

    protected override void Update()
    {
        for (int i = 0; i < Places.Length; i++)
            if (Input.WentDown(Key.Digit1 + i))
                GoTo(i);
        if (Input.WentDown(Key.N) && Places.Length > 0)
            GoTo((at + 1) % Places.Length);
        if (Input.PointerMotion is { } motion)
        {
            yaw += motion.X * DegreesPerPixel;
            pitch = Math.Clamp(pitch - motion.Y * DegreesPerPixel, -89, 89);
        }
        var way = new Vector3(Held(Key.D) - Held(Key.A), Held(Key.E) - Held(Key.Q), Held(Key.W) - Held(Key.S));
        Transform.Rotation = Rotations.FromAngles(pitch, yaw, 0);
        Transform.Position += Transform.DirectionToWorld(way) * (Speed * (1 + 4 * Held(Key.LeftShift)) * Time.Delta);

        static float Held(Key key) => Input.IsHeld(key) ? 1 : 0;
    }

    void GoTo(int place)
    {
        at = place;
        (Transform.Position, pitch, yaw) = Places[place];
    }
}

namespace Pavuro.Client.Avatars;

/// <summary>
/// Chooses the visible animation of a movement. The owner only sends whether the avatar stands, walks, jumps, swims or is dead. Sliding,
/// treading water, falling and landing are derived from the speed of the body.
/// </summary>
sealed class MovementAnimation
{
    /// <summary>Minimum downward speeds of a fall in meters per second. Running down slopes and normal jumps are slower.</summary>
    const float Fall = 8, DeepFall = 11;

    /// <summary>Minimum horizontal speeds in meters per second, and the fraction of all speeds at which the animation ends again.</summary>
    const float Slide = 1.8f, Swim = 1.6f, End = 0.5f;

    /// <summary>Minimum vertical speed in meters per second for the landing animation.</summary>
    const float Landing = 3.5f;

    /// <summary>Time constant in seconds for smoothing the speed.</summary>
    const float Reaction = 0.08f;

    /// <summary>In seconds. A shorter slide is only braking, and a shorter time in the air while sliding is only a bump.</summary>
    const float Braking = 0.25f, Bump = 0.7f;

    Vector3 velocity;
    float fallingSpeed, slidingSeconds, bumpSeconds;

    /// <summary>Name of the current clip.</summary>
    public string Shown { get; private set; } = "";

    /// <summary>Updates the animation. Returns true if it has changed.</summary>
    /// <param name="movement">The movement that the owner has sent.</param>
    /// <param name="isCarried">Called for bodies that move while standing. Returns whether the ground moves them.</param>
    public bool Follow(string movement, Vector3 newVelocity, float seconds, Func<bool> isCarried)
    {
        velocity = Vector3.Lerp(velocity, newVelocity, MathF.Min(1, seconds / Reaction));
        string look = Choose(movement, MathF.Sqrt(velocity.X * velocity.X + velocity.Z * velocity.Z), isCarried);
        look = Steady(look, seconds);
        if (Shown is "Jump" or "Fall" && look == "Idle" && fallingSpeed > Landing)
            look = "Land";
        fallingSpeed = MathF.Max(-newVelocity.Y, fallingSpeed - seconds * 40);
        if (look == Shown)
            return false;
        Shown = look;
        return true;
    }

    /// <summary>Call this when the landing animation has ended.</summary>
    public void Stand() => Shown = "Idle";

    string Steady(string look, float seconds)
    {
        slidingSeconds = look == "Slide" ? slidingSeconds + seconds : 0;
        if (look == "Slide" && Shown != "Slide")
            return slidingSeconds < Braking ? "Idle" : look;
        bumpSeconds = Shown == "Slide" && look is "Jump" or "Fall" && velocity.Y < Slide ? bumpSeconds + seconds : 0;
        return bumpSeconds is > 0 and < Bump ? Shown : look;
    }

    string Choose(string movement, float speed, Func<bool> isCarried) => movement switch
    {
        "Swim" => speed > Swim * (Shown == "Swim" ? End : 1) ? "Swim" : "Float",
        "Jump" => -velocity.Y > DeepFall * (Shown == "Fall" ? End : 1) ? "Fall" : "Jump",
        "Idle" when Shown == "Slide" && speed > Slide * End => Shown,
        "Idle" or "Walk" when -velocity.Y > Fall * (Shown == "Fall" ? End : 1) => "Fall",
        "Idle" when Shown == "Land" => "Land",
        "Idle" when speed > Slide * (Shown == "Slide" ? End : 1) && !isCarried() => "Slide",
        _ => movement,
    };
}

namespace Pavuro.Client.Avatar;

/// <summary>
/// Chooses what is seen of a movement. Its owner tells only whether he stands, walks, jumps, swims or is dead; that he slides, treads
/// water, falls deep or has just landed shows in how fast the body goes.
/// </summary>
sealed class MovementLook
{
    /// <summary>Metres a second downwards from which on it is a fall: no slope is run down as fast, and no jump ends so.</summary>
    const float Fall = 8, DeepFall = 11;

    /// <summary>Metres a second over the ground, and the part of them at which it ends again.</summary>
    const float Slide = 1.8f, Swim = 1.6f, End = 0.5f;

    /// <summary>Metres a second at which knees begin to feel a landing.</summary>
    const float Landing = 3.5f;

    /// <summary>Seconds in which a change of speed is taken for real.</summary>
    const float Reaction = 0.08f;

    /// <summary>Seconds. Who slides for less only comes to a stop; who leaves the ground for less only slides over a bump.</summary>
    const float Braking = 0.25f, Bump = 0.7f;

    Vector3 velocity;
    float fallingSpeed, slidingSeconds, bumpSeconds;

    /// <summary>The name of the clip that is shown.</summary>
    public string Shown { get; private set; } = "";

    /// <summary>True when something else is to be shown from now on.</summary>
    /// <param name="movement">What the owner says.</param>
    /// <param name="isCarried">Asked when the body goes somewhere while it stands: whether the ground does.</param>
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

    /// <summary>The landing is over.</summary>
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

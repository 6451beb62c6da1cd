namespace Pavuro.Content;

/// <summary>
/// How bodies move, for bones as <see cref="AvatarTemplates"/> has them. An arm's yaw swings it, forwards on the right and backwards
/// on the left where it is negative; its roll lifts it sideways. What moves legs in a run is computed from where the feet are, so that
/// they stand still on the ground while the body passes over them.
/// </summary>
static class Movements
{
    const string Whole = "Skeleton", Torso = "Torso", Head = "Head", RightArm = "RArm", LeftArm = "LArm", RightLeg = "RUpLeg", LeftLeg = "LUpLeg", RightKnee = "RKnee",
        LeftKnee = "LKnee";

    /// <summary>From hip to knee and from knee to sole, in metres.</summary>
    const float Bone = 0.2f;

    /// <summary>From the middle of the sole to where the foot rolls over its toes and over its heel.</summary>
    const float Toe = 0.14f, Heel = 0.1f;

    /// <summary>Metres a second at which the run was made.</summary>
    const float RunningSpeed = 8;

    internal static AnimationClip[] All { get; } = [Idle(), Walk(), Jump(), Fall(), Land(), Slide(), Swim(), Float(), Dead(), Ghost(), TPose()];

    static AnimationClip Idle()
    {
        const float Length = 3.6f;
        return new("Idle", Length, loops: true)
        {
            { Torso, Channel.Y, Wave(Length / 2, 0, -0.012f) }, { Torso, Channel.Pitch, Wave(Length / 2, -1, 1.5f) }, { Torso, Channel.Roll, Wave(Length, -1.2f, 1.2f) },
            { Head, Channel.Pitch, Wave(Length / 2, 1, -2) }, { Head, Channel.Roll, Wave(Length, 2, -2) },
            { Head, Channel.Yaw, Curve.Smooth((0, 0), (0.9f, 7), (1.8f, 5), (2.6f, -7), (Length, 0)) },
            { RightArm, Channel.Roll, Wave(Length / 2, -4, 3) }, { LeftArm, Channel.Roll, Wave(Length / 2, 4, -3) },
            { RightArm, Channel.Yaw, Wave(Length, 2, -4) }, { LeftArm, Channel.Yaw, Wave(Length, 4, -2) },
        };
    }

    static AnimationClip Walk()
    {
        const float Length = 0.42f, Half = Length / 2;
        var run = new AnimationClip("Walk", Length, loops: true)
        {
            { Whole, Channel.Y, Curve.Linear(Sample(Length, Bounce)) },
            { Torso, Channel.Pitch, Curve.Constant(12) }, { Torso, Channel.Yaw, Wave(Length, -12, 12) }, { Torso, Channel.Roll, Wave(Length, 3, -3) },
            { Head, Channel.Pitch, Curve.Constant(-9) }, { Head, Channel.Yaw, Wave(Length, 10, -10) },
            { RightArm, Channel.Yaw, Wave(Length, -68, 52) }, { RightArm, Channel.Roll, Wave(Half, 10, 2) },
            { LeftArm, Channel.Yaw, Wave(Length, -52, 68) }, { LeftArm, Channel.Roll, Wave(Half, -10, -2) },
            // When the feet come down.
            { 0, "PlayFootstepAudio" }, { Half, "PlayFootstepAudio" },
        };
        AddLeg(run, "L", 0);
        AddLeg(run, "R", 0.5f);
        return run;

        void AddLeg(AnimationClip clip, string side, float shift)
        {
            clip.Add($"{side}UpLeg", Channel.Pitch, Curve.Linear(Sample(Length, share => Bend(share, shift).Thigh)));
            clip.Add($"{side}Knee", Channel.Pitch, Curve.Linear(Sample(Length, share => Bend(share, shift).Knee)));
        }

        (float Thigh, float Knee) Bend(float share, float shift)
        {
            var foot = FootInRun((share + shift) % 1, Length);
            return Reach(foot.Forward, foot.Height - Bounce(share) - 2 * Bone);
        }
    }

    /// <summary>Off the ground, up, and spread out at the top. A hop ends before the arms are up. The last pose lasts until the landing.</summary>
    static AnimationClip Jump() => new("Jump", 0.9f)
    {
        { Whole, Channel.Pitch, Curve.Smooth((0, 4), (0.3f, -4), (0.9f, 8)) }, { Torso, Channel.Pitch, Curve.Smooth((0, 10), (0.2f, -6), (0.9f, 6)) },
        { Head, Channel.Pitch, Curve.Smooth((0, -4), (0.2f, -14), (0.9f, 12)) },
        { RightArm, Channel.Yaw, Curve.Smooth((0, 20), (0.25f, -50), (0.6f, -20)) }, { LeftArm, Channel.Yaw, Curve.Smooth((0, -20), (0.25f, 30), (0.6f, 10)) },
        { RightArm, Channel.Roll, Curve.Smooth((0, 4), (0.2f, 16), (0.45f, 78), (0.9f, 98)) }, { LeftArm, Channel.Roll, Curve.Smooth((0, -4), (0.2f, -16), (0.45f, -78), (0.9f, -98)) },
        { RightLeg, Channel.Pitch, Curve.Smooth((0, -20), (0.15f, -68), (0.9f, -30)) }, { RightKnee, Channel.Pitch, Curve.Smooth((0, 30), (0.15f, 85), (0.9f, 45)) },
        { LeftLeg, Channel.Pitch, Curve.Smooth((0, 25), (0.15f, 32), (0.9f, 6)) }, { LeftKnee, Channel.Pitch, Curve.Smooth((0, 5), (0.15f, 45), (0.9f, 30)) },
    };

    /// <summary>From high up: arms row and legs pedal.</summary>
    static AnimationClip Fall()
    {
        const float Length = 0.56f;
        return new("Fall", Length, loops: true)
        {
            { Whole, Channel.Pitch, Curve.Constant(10) }, { Torso, Channel.Pitch, Curve.Constant(6) }, { Torso, Channel.Yaw, Wave(Length, -8, 8) }, { Head, Channel.Pitch, Curve.Constant(-6) },
            { RightArm, Channel.Roll, Wave(Length, 88, 128) }, { LeftArm, Channel.Roll, Wave(Length, -128, -88) },
            { RightArm, Channel.Yaw, Wave(Length, -26, 26) }, { LeftArm, Channel.Yaw, Wave(Length, -26, 26) },
            { RightLeg, Channel.Pitch, Wave(Length, -58, 14) }, { LeftLeg, Channel.Pitch, Wave(Length, 14, -58) },
            { RightKnee, Channel.Pitch, Wave(Length, 62, 34) }, { LeftKnee, Channel.Pitch, Wave(Length, 34, 62) },
        };
    }

    /// <summary>Knees and arms take the blow.</summary>
    static AnimationClip Land()
    {
        const float Deep = 0.13f;
        var crouch = Reach(0.02f, Deep - 2 * Bone);
        Curve Down(float value) => Curve.Smooth((0, value * 0.5f), (0.07f, value), (0.34f, 0));
        return new("Land", 0.34f)
        {
            { Whole, Channel.Y, Down(-Deep) }, { Torso, Channel.Pitch, Down(26) }, { Head, Channel.Pitch, Down(-14) },
            { RightArm, Channel.Roll, Down(48) }, { LeftArm, Channel.Roll, Down(-48) }, { RightArm, Channel.Yaw, Down(30) }, { LeftArm, Channel.Yaw, Down(-30) },
            { RightLeg, Channel.Pitch, Down(crouch.Thigh) }, { LeftLeg, Channel.Pitch, Down(crouch.Thigh) },
            { RightKnee, Channel.Pitch, Down(crouch.Knee) }, { LeftKnee, Channel.Pitch, Down(crouch.Knee) },
        };
    }

    /// <summary>On ice: side on, low, and with arms that keep the balance.</summary>
    static AnimationClip Slide()
    {
        const float Length = 0.9f, Low = 0.07f;
        var (front, back) = (Reach(0, Low - 2 * Bone), Reach(0, Low - 2 * Bone));
        return new("Slide", Length, loops: true)
        {
            { Whole, Channel.Yaw, Curve.Constant(58) }, { Whole, Channel.Y, Curve.Constant(-Low) }, { Torso, Channel.Yaw, Wave(Length, -26, -34) },
            { Torso, Channel.Roll, Wave(Length, -7, 5) }, { Torso, Channel.Pitch, Curve.Constant(10) }, { Head, Channel.Yaw, Curve.Constant(-26) }, { Head, Channel.Roll, Wave(Length, 5, -4) },
            { RightArm, Channel.Roll, Wave(Length, 58, 96) }, { LeftArm, Channel.Roll, Wave(Length, -92, -62) },
            { RightLeg, Channel.Roll, Curve.Constant(16) }, { LeftLeg, Channel.Roll, Curve.Constant(-16) },
            { RightLeg, Channel.Pitch, Curve.Constant(front.Thigh) }, { RightKnee, Channel.Pitch, Curve.Constant(front.Knee) },
            { LeftLeg, Channel.Pitch, Curve.Constant(back.Thigh) }, { LeftKnee, Channel.Pitch, Curve.Constant(back.Knee) },
        };
    }

    static AnimationClip Swim()
    {
        const float Length = 1.1f, Kick = Length / 3;
        return new("Swim", Length, loops: true)
        {
            // Turned about the feet, so these have to come up behind.
            { Whole, Channel.Pitch, Curve.Constant(64) }, { Whole, Channel.Z, Curve.Constant(-0.85f) }, { Whole, Channel.Y, Wave(Length / 2, 0.6f, 0.66f) },
            { Head, Channel.Pitch, Curve.Constant(-50) }, { Head, Channel.Yaw, Wave(Length, -8, 8) }, { Torso, Channel.Yaw, Wave(Length, 16, -16) },
            { RightArm, Channel.Yaw, Curve.Linear((0, 0), (Length, 360)) }, { LeftArm, Channel.Yaw, Curve.Linear((0, 180), (Length, -180)) },
            { RightArm, Channel.Roll, Curve.Constant(8) }, { LeftArm, Channel.Roll, Curve.Constant(-8) },
            { RightLeg, Channel.Pitch, Wave(Kick, 26, -20) }, { LeftLeg, Channel.Pitch, Wave(Kick, -20, 26) },
            { RightKnee, Channel.Pitch, Wave(Kick, 4, 30) }, { LeftKnee, Channel.Pitch, Wave(Kick, 30, 4) },
        };
    }

    /// <summary>In one place in the water: hands row, feet tread.</summary>
    static AnimationClip Float()
    {
        const float Length = 1.5f;
        return new("Float", Length, loops: true)
        {
            { Whole, Channel.Pitch, Curve.Constant(14) }, { Whole, Channel.Y, Wave(Length, 0, 0.07f) }, { Head, Channel.Pitch, Curve.Constant(-16) }, { Torso, Channel.Roll, Wave(Length, -2, 2) },
            { RightArm, Channel.Roll, Wave(Length, 52, 78) }, { LeftArm, Channel.Roll, Wave(Length, -52, -78) },
            { RightArm, Channel.Yaw, Wave(Length / 2, -34, 20) }, { LeftArm, Channel.Yaw, Wave(Length / 2, 34, -20) },
            { RightLeg, Channel.Pitch, Wave(Length / 2, -46, 10) }, { LeftLeg, Channel.Pitch, Wave(Length / 2, 10, -46) },
            { RightKnee, Channel.Pitch, Wave(Length / 2, 60, 20) }, { LeftKnee, Channel.Pitch, Wave(Length / 2, 20, 60) },
        };
    }

    /// <summary>Flat on the back, with a last bounce. The last pose stays.</summary>
    static AnimationClip Dead() => new("Dead", 1)
    {
        { Whole, Channel.Pitch, Curve.Linear((0, 0), (0.1f, 6), (0.4f, -60), (0.52f, -82), (0.62f, -74), (0.72f, -82)) },
        { Whole, Channel.Y, Curve.Linear((0, 0), (0.1f, 0), (0.5f, 0.17f)) }, { Whole, Channel.Z, Curve.Smooth((0, 0), (0.5f, 0.7f)) },
        { Head, Channel.Pitch, Curve.Smooth((0, 0), (0.1f, -20), (0.45f, 24), (0.6f, -6), (0.8f, 2)) }, { Head, Channel.Yaw, Curve.Smooth((0.6f, 0), (1, 14)) },
        { RightArm, Channel.Roll, Curve.Smooth((0, 0), (0.3f, 100), (0.6f, 74)) }, { LeftArm, Channel.Roll, Curve.Smooth((0, 0), (0.3f, -110), (0.6f, -62)) },
        { RightLeg, Channel.Pitch, Curve.Smooth((0, 0), (0.35f, -50), (0.6f, 0)) }, { RightLeg, Channel.Roll, Curve.Smooth((0, 0), (0.5f, 16)) },
        { LeftLeg, Channel.Pitch, Curve.Smooth((0, 0), (0.35f, -60), (0.6f, -34)) }, { LeftKnee, Channel.Pitch, Curve.Smooth((0, 0), (0.35f, 30), (0.6f, 62)) },
    };

    /// <summary>Hovers, with hands that hang down before it.</summary>
    static AnimationClip Ghost()
    {
        const float Length = 2.6f;
        return new("Ghost", Length, loops: true)
        {
            { Whole, Channel.Y, Wave(Length, 0.22f, 0.36f) }, { Whole, Channel.Pitch, Wave(Length, 8, 12) }, { Whole, Channel.Roll, Wave(Length * 2, -3, 3) },
            { Head, Channel.Pitch, Wave(Length, -6, 4) }, { Head, Channel.Roll, Wave(Length, 5, -5) },
            { RightArm, Channel.Yaw, Wave(Length / 2, -82, -70) }, { LeftArm, Channel.Yaw, Wave(Length / 2, 70, 82) },
            { RightArm, Channel.Roll, Curve.Constant(-10) }, { LeftArm, Channel.Roll, Curve.Constant(10) },
            { RightLeg, Channel.Pitch, Wave(Length, 18, 26) }, { LeftLeg, Channel.Pitch, Wave(Length, 26, 18) },
            { RightKnee, Channel.Pitch, Wave(Length, 24, 34) }, { LeftKnee, Channel.Pitch, Wave(Length, 34, 24) },
        };
    }

    static AnimationClip TPose() => new("TPose", 1, loops: true) { { RightArm, Channel.Roll, Curve.Constant(78) }, { LeftArm, Channel.Roll, Curve.Constant(-76.2f) } };

    /// <summary>From one value to the other and back, again and again.</summary>
    static Curve Wave(float length, float from, float to) => new(Curve.Smooth((0, from), (length / 2, to), (length, from)).Keys) { Loops = true };

    /// <summary>The hips sink while a foot stands, and rise in between.</summary>
    static float Bounce(float share) => -0.045f - 0.035f * MathF.Cos(4 * MathF.PI * (share - 0.07f));

    /// <summary>Where the foot is that comes down at 0: before the hips, and above the ground.</summary>
    static (float Forward, float Height) FootInRun(float share, float length)
    {
        const float Standing = 0.14f, Lift = 0.19f;
        float reach = RunningSpeed * length * Standing / 2;
        if (share < Standing)
            return (reach - 2 * reach * share / Standing, 0);
        // It leaves the ground and meets it again as fast as that passes.
        float swing = (share - Standing) / (1 - Standing), rest = 1 - swing, slope = -2 * reach * (1 - Standing) / Standing;
        float forward = reach * (swing * swing * (1 + 2 * rest) - rest * rest * (1 + 2 * swing)) + slope * swing * rest * (rest - swing);
        return (forward, Lift * MathF.Sin(swing * MathF.PI) * (1.15f - swing * 0.6f));
    }

    /// <summary>Degrees by which thigh and knee bend for the foot to be there, seen from the hip. It rolls over toes and heel.</summary>
    static (float Thigh, float Knee) Reach(float forward, float height)
    {
        const float Degrees = 180 / MathF.PI;
        float thigh = 0, knee = 0, rolled = 0;
        for (int i = 0; i < 6; i++)
        {
            float up = height + rolled, distance = MathF.Min(2 * Bone, MathF.Sqrt(forward * forward + up * up));
            knee = 2 * MathF.Acos(distance / (2 * Bone));
            thigh = MathF.Atan2(-forward, -up) - knee / 2;
            float shin = MathF.Sin(thigh + knee);
            rolled = shin > 0 ? Toe * shin : -Heel * shin;
        }
        return (thigh * Degrees, knee * Degrees);
    }

    static (float, float)[] Sample(float length, Func<float, float> value)
    {
        const int Parts = 50;
        return [.. Enumerable.Range(0, Parts + 1).Select(i => (length * i / Parts, value((float)i / Parts)))];
    }
}

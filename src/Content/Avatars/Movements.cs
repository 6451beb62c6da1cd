namespace Pavuro.Content;

/// <summary>
/// Animations for the bones of <see cref="AvatarTemplates"/>. An arm's yaw swings it: negative values swing the right arm forward and the
/// left arm backward. Its roll raises it sideways. Leg movements in a run are computed from the positions of the feet, so that the feet
/// stay still on the ground while the body passes over them.
/// </summary>
static class Movements
{
    const string Whole = "Skeleton", Torso = "Torso", Head = "Head", RightArm = "RArm", LeftArm = "LArm", RightLeg = "RUpLeg",
        LeftLeg = "LUpLeg", RightKnee = "RKnee",
        LeftKnee = "LKnee";

    /// <summary>From hip to knee and from knee to sole, in meters.</summary>
    const float Bone = 0.2f;

    /// <summary>Distances from the middle of the sole to the points where the foot rolls over its toes and over its heel.</summary>
    const float Toe = 0.14f, Heel = 0.1f;

    const float Degrees = 180 / MathF.PI;

    /// <summary>The speed that the run animation was made for, in meters per second.</summary>
    const float RunningSpeed = 8;

    internal static AnimationClip[] All { get; } =
        [Idle(), Walk(), Jump(), Leap(), Fall(), Land(), Slide(), Swim(), Float(), Dead(), Ghost(), Cheer(), Arrive(), TPose()];

    static AnimationClip Idle()
    {
        const float Length = 3.6f;
        return new("Idle", Length, loops: true)
        {
            { Torso, Channel.Y, Wave(Length / 2, 0, -0.012f) }, { Torso, Channel.Pitch, Wave(Length / 2, -1, 1.5f) },
            { Torso, Channel.Roll, Wave(Length, -1.2f, 1.2f) },
            { Head, Channel.Pitch, Wave(Length / 2, 1, -2) }, { Head, Channel.Roll, Wave(Length, 2, -2) },
            { Head, Channel.Yaw, Curve.Smooth((0, 0), (0.9f, 7), (1.8f, 5), (2.6f, -7), (Length, 0)) },
            { RightArm, Channel.Roll, Wave(Length / 2, -4, 3) }, { LeftArm, Channel.Roll, Wave(Length / 2, 4, -3) },
            { RightArm, Channel.Yaw, Wave(Length, 2, -4) }, { LeftArm, Channel.Yaw, Wave(Length, 4, -2) },
        };
    }

    /// <summary>The stiff leg rolls over heel and toes like a wheel, then folds up to swing forward.</summary>
    static AnimationClip Walk()
    {
        const float Length = 0.42f, Half = Length / 2;
        // How far a leg swings out while its foot is on the ground, and for which fraction of the cycle it is.
        const float MaxAngle = 30;
        float standing = (Stand(MaxAngle) - Stand(-MaxAngle)) / (RunningSpeed * Length);
        var thigh = Curve.Smooth((standing, MaxAngle), (standing + 0.13f, 2 * MaxAngle), (0.74f, -70), (0.95f, -46), (1.02f, 4 - MaxAngle));
        var knee = Curve.Smooth((standing, 0), (standing + 0.08f, 8), (0.5f, 104), (0.66f, 98), (0.9f, 22), (1, 0));
        var run = new AnimationClip("Walk", Length, loops: true)
        {
            { Whole, Channel.Y, Curve.Linear(Sample(Length, Bounce)) },
            { Torso, Channel.Pitch, Curve.Constant(12) }, { Torso, Channel.Yaw, Wave(Length, -12, 12) },
            { Torso, Channel.Roll, Wave(Length, 3, -3) },
            { Head, Channel.Pitch, Curve.Constant(-9) }, { Head, Channel.Yaw, Wave(Length, 10, -10) },
            { RightArm, Channel.Yaw, Wave(Length, -68, 52) }, { RightArm, Channel.Roll, Wave(Half, 10, 2) },
            { LeftArm, Channel.Yaw, Wave(Length, -52, 68) }, { LeftArm, Channel.Roll, Wave(Half, -10, -2) },
            // When the feet touch down.
            { 0, "PlayFootstepAudio" }, { Half, "PlayFootstepAudio" },
        };
        foreach (var (side, shift) in ((string, float)[])[("L", 0), ("R", 0.5f)])
        {
            run.Add($"{side}UpLeg", Channel.Pitch, Curve.Linear(Sample(Length, share => Thigh((share + shift) % 1))));
            run.Add($"{side}Knee", Channel.Pitch, Curve.Linear(Sample(Length, share => knee.Evaluate((share + shift) % 1))));
        }
        return run;

        float Thigh(float share) => share < standing ? -Lean(Stand(MaxAngle) - share * RunningSpeed * Length) : thigh.Evaluate(share);

        // The hips follow the leg that is on the ground, and fly between steps.
        float Bounce(float share)
        {
            share %= 0.5f;
            if (share < standing)
                return Height(-Thigh(share)) - 2 * Bone;
            float flight = (share - standing) / (0.5f - standing);
            return Numbers.Lerp(Height(-MaxAngle), Height(MaxAngle), flight) - 2 * Bone + 0.16f * flight * (1 - flight);
        }
    }

    /// <summary>
    /// Takes off, rises, and spreads out at the top. A hop ends before the arms are up. The last pose lasts until the landing.
    /// </summary>
    static AnimationClip Jump() => new("Jump", 0.9f)
    {
        { Whole, Channel.Pitch, Curve.Smooth((0, 4), (0.3f, -4), (0.9f, 8)) },
        { Torso, Channel.Pitch, Curve.Smooth((0, 10), (0.2f, -6), (0.9f, 6)) },
        { Head, Channel.Pitch, Curve.Smooth((0, -4), (0.2f, -14), (0.9f, 12)) },
        { RightArm, Channel.Yaw, Curve.Smooth((0, 20), (0.25f, -50), (0.6f, -20)) },
        { LeftArm, Channel.Yaw, Curve.Smooth((0, -20), (0.25f, 30), (0.6f, 10)) },
        { RightArm, Channel.Roll, Curve.Smooth((0, 4), (0.2f, 16), (0.45f, 78), (0.9f, 98)) },
        { LeftArm, Channel.Roll, Curve.Smooth((0, -4), (0.2f, -16), (0.45f, -78), (0.9f, -98)) },
        { RightLeg, Channel.Pitch, Curve.Smooth((0, -20), (0.15f, -68), (0.9f, -30)) },
        { RightKnee, Channel.Pitch, Curve.Smooth((0, 30), (0.15f, 85), (0.9f, 45)) },
        { LeftLeg, Channel.Pitch, Curve.Smooth((0, 25), (0.15f, 32), (0.9f, 6)) },
        { LeftKnee, Channel.Pitch, Curve.Smooth((0, 5), (0.15f, 45), (0.9f, 30)) },
    };

    /// <summary>
    /// Like <see cref="Jump"/>, for bodies that nothing else lifts: takes off from the knees, follows a parabola and lands.
    /// </summary>
    static AnimationClip Leap()
    {
        const float Length = 0.9f, Off = 0.16f, Down = 0.76f, High = 0.45f, Speed = 4 * High / (Down - Off);
        Curve Through(float crouched, float top) =>
            Curve.Smooth((0, 0), (Off / 2, crouched), (Off, crouched / 2), ((Off + Down) / 2, top), (Down, crouched / 2),
                ((Down + Length) / 2, crouched), (Length, 0));
        return new("Leap", Length)
        {
            { Whole, Channel.Y, new(new(Off, 0, 0, Speed), new(Down, 0, -Speed, 0)) },
            { Torso, Channel.Pitch, Through(14, -6) }, { Head, Channel.Pitch, Through(-8, -12) },
            { RightArm, Channel.Yaw, Through(30, -20) }, { LeftArm, Channel.Yaw, Through(-30, 20) },
            { RightArm, Channel.Roll, Through(10, 98) }, { LeftArm, Channel.Roll, Through(-10, -98) },
            { RightLeg, Channel.Pitch, Through(-26, -52) }, { LeftLeg, Channel.Pitch, Through(-26, 12) },
            { RightKnee, Channel.Pitch, Through(52, 70) }, { LeftKnee, Channel.Pitch, Through(52, 40) },
        };
    }

    /// <summary>A long fall: the arms row and the legs pedal.</summary>
    static AnimationClip Fall()
    {
        const float Length = 0.56f;
        return new("Fall", Length, loops: true)
        {
            { Whole, Channel.Pitch, Curve.Constant(10) }, { Torso, Channel.Pitch, Curve.Constant(6) },
            { Torso, Channel.Yaw, Wave(Length, -8, 8) }, { Head, Channel.Pitch, Curve.Constant(-6) },
            { RightArm, Channel.Roll, Wave(Length, 88, 128) }, { LeftArm, Channel.Roll, Wave(Length, -128, -88) },
            { RightArm, Channel.Yaw, Wave(Length, -26, 26) }, { LeftArm, Channel.Yaw, Wave(Length, -26, 26) },
            { RightLeg, Channel.Pitch, Wave(Length, -58, 14) }, { LeftLeg, Channel.Pitch, Wave(Length, 14, -58) },
            { RightKnee, Channel.Pitch, Wave(Length, 62, 34) }, { LeftKnee, Channel.Pitch, Wave(Length, 34, 62) },
        };
    }

    /// <summary>Knees and arms absorb the impact.</summary>
    static AnimationClip Land()
    {
        const float Deep = 0.13f;
        var crouch = Crouch(Deep);
        Curve Down(float value) => Curve.Smooth((0, value * 0.5f), (0.07f, value), (0.34f, 0));
        return new("Land", 0.34f)
        {
            { Whole, Channel.Y, Down(-Deep) }, { Torso, Channel.Pitch, Down(26) }, { Head, Channel.Pitch, Down(-14) },
            { RightArm, Channel.Roll, Down(48) }, { LeftArm, Channel.Roll, Down(-48) }, { RightArm, Channel.Yaw, Down(30) },
            { LeftArm, Channel.Yaw, Down(-30) },
            { RightLeg, Channel.Pitch, Down(crouch.Thigh) }, { LeftLeg, Channel.Pitch, Down(crouch.Thigh) },
            { RightKnee, Channel.Pitch, Down(crouch.Knee) }, { LeftKnee, Channel.Pitch, Down(crouch.Knee) },
        };
    }

    /// <summary>On ice: sideways, crouched, with arms that keep the balance.</summary>
    static AnimationClip Slide()
    {
        const float Length = 0.9f, Low = 0.07f;
        var (thigh, knee) = Crouch(Low);
        return new("Slide", Length, loops: true)
        {
            { Whole, Channel.Yaw, Curve.Constant(58) }, { Whole, Channel.Y, Curve.Constant(-Low) },
            { Torso, Channel.Yaw, Wave(Length, -26, -34) },
            { Torso, Channel.Roll, Wave(Length, -7, 5) }, { Torso, Channel.Pitch, Curve.Constant(10) },
            { Head, Channel.Yaw, Curve.Constant(-26) }, { Head, Channel.Roll, Wave(Length, 5, -4) },
            { RightArm, Channel.Roll, Wave(Length, 58, 96) }, { LeftArm, Channel.Roll, Wave(Length, -92, -62) },
            { RightLeg, Channel.Roll, Curve.Constant(16) }, { LeftLeg, Channel.Roll, Curve.Constant(-16) },
            { RightLeg, Channel.Pitch, Curve.Constant(thigh) }, { RightKnee, Channel.Pitch, Curve.Constant(knee) },
            { LeftLeg, Channel.Pitch, Curve.Constant(thigh) }, { LeftKnee, Channel.Pitch, Curve.Constant(knee) },
        };
    }

    static AnimationClip Swim()
    {
        const float Length = 1.1f, Kick = Length / 3;
        return new("Swim", Length, loops: true)
        {
            // The rotation is around the feet, so the body has to move back.
            { Whole, Channel.Pitch, Curve.Constant(64) }, { Whole, Channel.Z, Curve.Constant(-0.85f) },
            { Whole, Channel.Y, Wave(Length / 2, 0.6f, 0.66f) },
            { Head, Channel.Pitch, Curve.Constant(-50) }, { Head, Channel.Yaw, Wave(Length, -8, 8) },
            { Torso, Channel.Yaw, Wave(Length, 16, -16) },
            { RightArm, Channel.Yaw, Curve.Linear((0, 0), (Length, 360)) },
            { LeftArm, Channel.Yaw, Curve.Linear((0, 180), (Length, -180)) },
            { RightArm, Channel.Roll, Curve.Constant(8) }, { LeftArm, Channel.Roll, Curve.Constant(-8) },
            { RightLeg, Channel.Pitch, Wave(Kick, 26, -20) }, { LeftLeg, Channel.Pitch, Wave(Kick, -20, 26) },
            { RightKnee, Channel.Pitch, Wave(Kick, 4, 30) }, { LeftKnee, Channel.Pitch, Wave(Kick, 30, 4) },
            { 0.1f, "PlayStrokeAudio" }, { 0.1f + Length / 2, "PlayStrokeAudio" },
        };
    }

    /// <summary>Treading water: hands row, feet kick.</summary>
    static AnimationClip Float()
    {
        const float Length = 1.5f;
        return new("Float", Length, loops: true)
        {
            { Whole, Channel.Pitch, Curve.Constant(14) }, { Whole, Channel.Y, Wave(Length, 0, 0.07f) },
            { Head, Channel.Pitch, Curve.Constant(-16) }, { Torso, Channel.Roll, Wave(Length, -2, 2) },
            { RightArm, Channel.Roll, Wave(Length, 52, 78) }, { LeftArm, Channel.Roll, Wave(Length, -52, -78) },
            { RightArm, Channel.Yaw, Wave(Length / 2, -34, 20) }, { LeftArm, Channel.Yaw, Wave(Length / 2, 34, -20) },
            { RightLeg, Channel.Pitch, Wave(Length / 2, -46, 10) }, { LeftLeg, Channel.Pitch, Wave(Length / 2, 10, -46) },
            { RightKnee, Channel.Pitch, Wave(Length / 2, 60, 20) }, { LeftKnee, Channel.Pitch, Wave(Length / 2, 20, 60) },
        };
    }

    /// <summary>Falls flat on the back, with a last bounce. The last pose stays.</summary>
    static AnimationClip Dead() => new("Dead", 1)
    {
        { Whole, Channel.Pitch, Curve.Linear((0, 0), (0.1f, 6), (0.4f, -60), (0.52f, -82), (0.62f, -74), (0.72f, -82)) },
        { Whole, Channel.Y, Curve.Linear((0, 0), (0.1f, 0), (0.5f, 0.17f)) }, { Whole, Channel.Z, Curve.Smooth((0, 0), (0.5f, 0.7f)) },
        { Head, Channel.Pitch, Curve.Smooth((0, 0), (0.1f, -20), (0.45f, 24), (0.6f, -6), (0.8f, 2)) },
        { Head, Channel.Yaw, Curve.Smooth((0.6f, 0), (1, 14)) },
        { RightArm, Channel.Roll, Curve.Smooth((0, 0), (0.3f, 100), (0.6f, 74)) },
        { LeftArm, Channel.Roll, Curve.Smooth((0, 0), (0.3f, -110), (0.6f, -62)) },
        { RightLeg, Channel.Pitch, Curve.Smooth((0, 0), (0.35f, -50), (0.6f, 0)) },
        { RightLeg, Channel.Roll, Curve.Smooth((0, 0), (0.5f, 16)) },
        { LeftLeg, Channel.Pitch, Curve.Smooth((0, 0), (0.35f, -60), (0.6f, -34)) },
        { LeftKnee, Channel.Pitch, Curve.Smooth((0, 0), (0.35f, 30), (0.6f, 62)) },
        { 0.05f, "PlayDeathAudio" },
    };

    /// <summary>Hovers, with the hands hanging down in front.</summary>
    static AnimationClip Ghost()
    {
        const float Length = 2.6f;
        return new("Ghost", Length, loops: true)
        {
            { Whole, Channel.Y, Wave(Length, 0.22f, 0.36f) }, { Whole, Channel.Pitch, Wave(Length, 8, 12) },
            { Whole, Channel.Roll, Wave(Length * 2, -3, 3) },
            { Head, Channel.Pitch, Wave(Length, -6, 4) }, { Head, Channel.Roll, Wave(Length, 5, -5) },
            { RightArm, Channel.Yaw, Wave(Length / 2, -82, -70) }, { LeftArm, Channel.Yaw, Wave(Length / 2, 70, 82) },
            { RightArm, Channel.Roll, Curve.Constant(-10) }, { LeftArm, Channel.Roll, Curve.Constant(10) },
            { RightLeg, Channel.Pitch, Wave(Length, 18, 26) }, { LeftLeg, Channel.Pitch, Wave(Length, 26, 18) },
            { RightKnee, Channel.Pitch, Wave(Length, 24, 34) }, { LeftKnee, Channel.Pitch, Wave(Length, 34, 24) },
        };
    }

    /// <summary>Jumps again and again, with both fists in the air.</summary>
    static AnimationClip Cheer()
    {
        const float Length = 0.86f, Off = 0.2f, Top = 0.42f, Down = 0.64f, Deep = 0.09f;
        var (thigh, knee) = Crouch(Deep);
        Curve Leap(float ground, float crouched, float top) =>
            new(Curve.Smooth((0, ground), (Off / 2, crouched), (Off, ground), (Top, top), (Down, ground), (0.74f, crouched),
                (Length, ground)).Keys) { Loops = true };
        return new("Cheer", Length, loops: true)
        {
            { Whole, Channel.Y, Leap(0, -Deep, 0.42f) }, { Torso, Channel.Pitch, Leap(0, 12, -8) },
            { Torso, Channel.Yaw, Wave(Length, -7, 7) },
            { Head, Channel.Pitch, Leap(-6, 4, -16) }, { Head, Channel.Roll, Wave(Length, -6, 6) },
            { RightArm, Channel.Roll, Leap(150, 118, 172) }, { LeftArm, Channel.Roll, Leap(-150, -118, -172) },
            { RightArm, Channel.Yaw, Wave(Length / 2, -14, 14) }, { LeftArm, Channel.Yaw, Wave(Length / 2, 14, -14) },
            { RightLeg, Channel.Pitch, Leap(0, thigh, -46) }, { LeftLeg, Channel.Pitch, Leap(0, thigh, 10) },
            { RightKnee, Channel.Pitch, Leap(0, knee, 78) }, { LeftKnee, Channel.Pitch, Leap(0, knee, 58) },
        };
    }

    /// <summary>Falls from the sky, lands in a crouch, and waves.</summary>
    static AnimationClip Arrive()
    {
        const float High = 4, Ground = 0.5f, Low = 0.57f, Up = 0.84f, Deep = 0.13f;
        var (thigh, knee) = Crouch(Deep);
        return new("Arrive", 2.4f)
        {
            // Accelerates, like everything that falls.
            { Whole, Channel.Y, new(new(0, High), new(Ground, 0, -2 * High / Ground, -8), new(Low, -Deep), new(Up, 0)) },
            { Torso, Channel.Pitch, Curve.Smooth((0, 0), (Ground, 13), (Low, 26), (Up, 0)) },
            { Torso, Channel.Roll, Curve.Smooth((0.8f, 0), (1.05f, 4), (1.9f, 4), (2.25f, 0)) },
            { Head, Channel.Pitch, Curve.Smooth((0, 16), (Ground, 0), (Low, -14), (Up, 0)) },
            { Head, Channel.Roll, Curve.Smooth((0.8f, 0), (1.05f, -8), (1.9f, -8), (2.25f, 0)) },
            { RightArm, Channel.Roll, Curve.Smooth((0, 140), (Ground, 100), (Low, 48), (Up, 12), (1.05f, 132), (1.2f, 100), (1.35f, 132),
                (1.5f, 100), (1.65f, 132), (1.8f, 104), (2.2f, 0)) },
            { LeftArm, Channel.Roll, Curve.Smooth((0, -140), (Ground, -100), (Low, -48), (Up, 0)) },
            { RightLeg, Channel.Pitch, Curve.Smooth((0, -34), (Ground, thigh / 2), (Low, thigh), (Up, 0)) },
            { LeftLeg, Channel.Pitch, Curve.Smooth((0, 6), (Ground, thigh / 2), (Low, thigh), (Up, 0)) },
            { RightKnee, Channel.Pitch, Curve.Smooth((0, 60), (Ground, knee / 2), (Low, knee), (Up, 0)) },
            { LeftKnee, Channel.Pitch, Curve.Smooth((0, 30), (Ground, knee / 2), (Low, knee), (Up, 0)) },
            { Ground, "PlayLandingAudio" },
        };
    }

    static AnimationClip TPose() =>
        new("TPose", 1, loops: true) { { RightArm, Channel.Roll, Curve.Constant(78) }, { LeftArm, Channel.Roll, Curve.Constant(-76.2f) } };

    /// <summary>Alternates between two values.</summary>
    static Curve Wave(float length, float from, float to) =>
        new(Curve.Smooth((0, from), (length / 2, to), (length, from)).Keys) { Loops = true };

    /// <summary>How far in front of the hips the foot of a stiff leg is when the leg leans forward by the given degrees.</summary>
    static float Stand(float lean)
    {
        var (sin, cos) = MathF.SinCos(lean / Degrees);
        return 2 * Bone * sin + (1 - cos) * (lean > 0 ? Heel : -Toe);
    }

    /// <summary>The height of the hips when a stiff leg leans by the given degrees.</summary>
    static float Height(float lean)
    {
        var (sin, cos) = MathF.SinCos(lean / Degrees);
        return 2 * Bone * cos + sin * (lean > 0 ? Heel : -Toe);
    }

    /// <summary>The lean of a stiff leg whose foot is at the given distance: the inverse of <see cref="Stand"/>.</summary>
    static float Lean(float place)
    {
        float min = -60, max = 60;
        while (max - min > 0.01f)
        {
            float middle = (min + max) / 2;
            (min, max) = Stand(middle) < place ? (middle, max) : (min, middle);
        }
        return min;
    }

    /// <summary>Degrees by which thighs and knees bend to lower the hips by the given depth.</summary>
    static (float Thigh, float Knee) Crouch(float depth)
    {
        float bend = MathF.Acos(1 - depth / (2 * Bone)) * Degrees;
        return (-bend, 2 * bend);
    }

    static (float, float)[] Sample(float length, Func<float, float> value)
    {
        const int Parts = 100;
        return [.. Enumerable.Range(0, Parts + 1).Select(i => (length * i / Parts, value((float)i / Parts)))];
    }
}

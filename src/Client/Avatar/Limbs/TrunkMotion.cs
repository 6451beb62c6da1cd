namespace Pavuro.Client.Avatar;

/// <summary>
/// What goes through a whole body for a moment, on top of everything else that it does: it gives way to a blow, and strikes one.
/// </summary>
/// <param name="avatar">What forwards and sideways mean.</param>
/// <param name="trunk">The bone: head, arms and what they hold go along.</param>
public sealed class TrunkMotion(Transform avatar, Transform trunk)
{
    /// <summary>Degrees: for any blow, for each point of damage, and at most.</summary>
    const float LeastFlinch = 9, FlinchPerPoint = 0.5f, MostFlinch = 34;

    /// <summary>Parts over seconds: thrown back at once, and slowly up again.</summary>
    static readonly Curve flinch = Curve.Smooth((0, 0.4f), (0.05f, 1), (0.3f, 0));

    /// <summary>
    /// Degrees to the right over seconds: out a little, and through to the other side. What it meets stops it for a moment.
    /// </summary>
    static readonly Curve through = Curve.Smooth((0, 0), (0.03f, 28), (0.13f, -62), (0.24f, -54), (0.46f, 0)),
        against = Curve.Smooth((0, 0), (0.03f, 28), (0.09f, -26), (0.17f, -28), (0.23f, -62), (0.32f, -54), (0.52f, 0));

    Curve strike = through;
    float flinchTime = float.PositiveInfinity, strikeTime = float.PositiveInfinity, degrees;
    Vector3 axis;

    /// <param name="direction">Of the blow, in the world.</param>
    public void Flinch(Vector3 direction, float damage)
    {
        var across = Vector3.Cross(Vector3.UnitY, direction);
        if (across == Vector3.Zero)
            return;
        (axis, degrees, flinchTime) = (Vectors.Normalize(across), MathF.Min(MostFlinch, LeastFlinch + damage * FlinchPerPoint), 0);
    }

    /// <summary>With what the right hand holds.</summary>
    public void Strike(bool hits) => (strike, strikeTime) = (hits ? against : through, 0);

    /// <summary>Late in every frame, when the limbs are where they belong.</summary>
    internal void Update(float seconds)
    {
        if (flinchTime < flinch.LastTime)
        {
            flinchTime += seconds;
            trunk.Rotation = Rotations.AngleAxis(degrees * flinch.Evaluate(flinchTime), axis) * trunk.Rotation;
        }
        if (strikeTime < strike.LastTime)
        {
            strikeTime += seconds;
            trunk.Rotation = Rotations.AngleAxis(strike.Evaluate(strikeTime), avatar.Up) * trunk.Rotation;
        }
    }
}

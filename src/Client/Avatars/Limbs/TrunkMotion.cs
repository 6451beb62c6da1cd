namespace Pavuro.Client.Avatars;

/// <summary>Short motions of the whole upper body on top of its animation: flinching when hit, and striking.</summary>
/// <param name="avatar">Defines the forward and sideways directions.</param>
/// <param name="trunk">The torso bone. Head, arms and held items move with it.</param>
public sealed class TrunkMotion(Transform avatar, Transform trunk)
{
    /// <summary>In degrees: minimum for any hit, added per point of damage, and maximum.</summary>
    const float MinFlinch = 9, FlinchPerPoint = 0.5f, MaxFlinch = 34;

    /// <summary>Fraction over seconds: thrown back immediately, then slowly upright again.</summary>
    static readonly Curve flinch = Curve.Smooth((0, 0.4f), (0.05f, 1), (0.3f, 0));

    /// <summary>
    /// Degrees to the right over seconds: a short backswing, then through to the other side. If the strike hits something, it stops there
    /// for a moment.
    /// </summary>
    static readonly Curve through = Curve.Smooth((0, 0), (0.03f, 28), (0.13f, -62), (0.24f, -54), (0.46f, 0)),
        against = Curve.Smooth((0, 0), (0.03f, 28), (0.09f, -26), (0.17f, -28), (0.23f, -62), (0.32f, -54), (0.52f, 0));

    Curve strike = through;
    float flinchTime = float.PositiveInfinity, strikeTime = float.PositiveInfinity, degrees;
    Vector3 axis;

    /// <param name="direction">Direction of the hit in world space.</param>
    public void Flinch(Vector3 direction, float damage)
    {
        var across = Vector3.Cross(Vector3.UnitY, direction);
        if (across == Vector3.Zero)
            return;
        (axis, degrees, flinchTime) = (Vectors.Normalize(across), MathF.Min(MaxFlinch, MinFlinch + damage * FlinchPerPoint), 0);
    }

    /// <summary>Strikes with the item in the right hand.</summary>
    public void Strike(bool hits) => (strike, strikeTime) = (hits ? against : through, 0);

    /// <summary>Call this in the late update, after the limbs were posed.</summary>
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

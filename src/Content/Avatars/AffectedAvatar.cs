/*
 * Shows one modifier on a body by switching it on and off without end. Once `until` has passed,
 * Update either creates and activates a modifier or deactivates and drops the current one, then
 * sets the next deadline.
 */
using Pavuro.Client.Avatars;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>An avatar that receives a modifier again and again, with pauses in between.</summary>
sealed class AffectedAvatar : Component, IAffectedAvatar
{
    const float Lasting = 5, Rest = 2.5f;

    float until;
    AvatarModifier? modifier;

    public required QBBodyObject Body { get; init; }

    public required AvatarModifierPackageType Type { get; init; }

    public bool IsLocal => false;

    public QBTeam Team { get; init; } = QBTeam.None;

    public float Size => 1;

    public void SetScale(float scale) => Transform.LocalScale = new(scale);

    protected override void Update()
    {
        // Steps of 12 * cos(3t) per second add up to 4 * sin(3t), so the avatar runs back and
        // forth over about 8 units.
        if (Type == AvatarModifierPackageType.NinjaRun)
            Transform.LocalPosition =
                Transform.LocalPosition with { Z = Transform.LocalPosition.Z + MathF.Cos(Time.Now * 3) * 12 * Time.Delta };
        modifier.OrNull()?.OnHealthChange(100 - Time.Now % 1.6f);
        if (Time.Now < until)
            return;
        if (modifier == null)
        {
            modifier = AvatarModifier.CreateFromType(Type);
            modifier.OrNull()?.Activate(this);
        }
        else
        {
            modifier.Deactivate();
            modifier = null;
        }
        // If no modifier could be created, the field is still null, and the next attempt follows
        // after the shorter Rest.
        until = Time.Now + (modifier == null ? Rest : Lasting);
    }

    protected override void LateUpdate() => Body.AvatarBlinker.DoBlinking();
}

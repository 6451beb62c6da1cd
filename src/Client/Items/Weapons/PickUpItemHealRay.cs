using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>
/// Heals one target at a time. The beam stays on the target while its owner looks roughly in that direction and nothing blocks it.
/// </summary>
public sealed class PickUpItemHealRay : PickupItemWithFuel
{
    /// <summary>Key of the target id in the state that is sent to other clients.</summary>
    const string TargetKey = "S";

    const int Nobody = -1;

    /// <summary>Range of the beam without a target.</summary>
    const float FreeRange = 20;

    /// <summary>
    /// Maximum degrees between the beam and the owner's view: at the end of the range, and how much is added right in front of the owner.
    /// </summary>
    const float FarAngle = 50, ExtraNearAngle = 50;

    static readonly Color free = new(0.227f, 1, 0.522f), locked = new(0, 0.8f, 0.8f);

    int target = Nobody;

    public required LineRenderer Beam { get; set; }

    /// <summary>Particles at the end of the beam.</summary>
    public required ParticleSystem Sparks { get; set; }

    public override AvatarItemType Type => AvatarItemType.HealRay;

    public override void OnStateChanged(DataDictionary record)
    {
        if (Owner.IsLocal || !record.TryGetValue(TargetKey, out object? value) || value is not int newTarget)
            return;
        if (newTarget == Nobody && target != Nobody)
            Stop();
        target = newTarget;
    }

    protected override void OnRunningChanged()
    {
        Beam.Enabled = IsRunning;
        if (IsRunning)
        {
            Sparks.Play();
            return;
        }
        Sparks.Stop();
        Hold(Nobody);
    }

    protected override void Work()
    {
        var held = FindHeld();
        var way = held is null ? Owner.LookDirection : EndAt(held) - Owner.LookOrigin;
        float distance = way.Length(), range = held is null ? FreeRange : Weapon.Range;
        way = Vectors.Normalize(way);
        if (held is not null
            && (distance > range || Vectors.Angle(way, Owner.LookDirection) > FarAngle + ExtraNearAngle * (1 - distance / range)))
        {
            Stop();
            return;
        }
        var found = Shots.Find(new(Owner.LookOrigin, way), range, Owner.IgnoreWOIDs, out var hit) ? Shots.FindTarget(hit.WoId) : null;
        if (found is null)
        {
            // Something blocks the beam.
            if (held is not null)
                Stop();
            return;
        }
        if (held is null)
        {
            MainCameraManager.Instance.PlayPlingSound();
            QBGameControllerBase.PlayModeUI?.GetCrossHair()?.ShowHasHitEffect();
            Hold(found.Id);
        }
        Shots.Strike(found, new(Weapon.Hit));
    }

    /// <summary>Updates the beam after everything has moved.</summary>
    protected override void LateUpdate()
    {
        if (!IsRunning)
            return;
        var held = FindHeld();
        Vector3 from = MuzzlePoint!.Position, ahead = Owner.AimDirection;
        var to = held is not null ? EndAt(held)
            : Shots.Find(new(Owner.LookOrigin, ahead), FreeRange, Owner.IgnoreWOIDs, out var hit) ? hit.Point
            : Owner.LookOrigin + ahead * FreeRange;
        // The beam leaves the muzzle straight ahead and curves toward its end.
        var middle = from + ahead * (Vector3.Distance(from, to) / 2);
        for (int i = 0; i < Beam.Points.Length; i++)
        {
            float along = i / (Beam.Points.Length - 1f);
            Beam.Points[i] = Vector3.Lerp(Vector3.Lerp(from, middle, along), Vector3.Lerp(middle, to, along), along);
        }
        Beam.StartColor = Beam.EndColor = held is null ? free : locked;
        Sound.Pitch = held is null ? 1 : 2;
        Sparks.Transform.Position = to;
    }

    static Vector3 EndAt(QBWorldObjectClient wo) => wo switch
    {
        QBAvatar avatar => (avatar.Body?.BodyData.GetPartBone(BodyData.PartIndex.Torso) ?? avatar.Transform).Position,
        IHealRayAttachementObject other => other.GetHealRayAttachmentObject().Transform.Position,
        _ => wo.GetTargetPosition(),
    };

    QBWorldObjectClient? FindHeld() => target == Nobody ? null : QBGameControllerBase.WOCM.GetWorldObjectClient(target);

    void Hold(int id)
    {
        if (target == id)
            return;
        target = id;
        Owner.Tell(TargetKey, id);
    }
}

/// <summary>A world object that defines where a healing beam ends.</summary>
public interface IHealRayAttachementObject
{
    SceneObject GetHealRayAttachmentObject();
}

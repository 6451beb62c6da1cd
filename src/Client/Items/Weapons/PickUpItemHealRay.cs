using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>
/// Its beam holds on to whom it finds, and heals him as long as its owner looks about there and nothing comes between them.
/// </summary>
public sealed class PickUpItemHealRay : PickupItemWithFuel
{
    /// <summary>Under this name the others hear whom it holds.</summary>
    const string TargetKey = "S";

    const int Nobody = -1;

    /// <summary>How far it reaches before it has found somebody.</summary>
    const float FreeRange = 20;

    /// <summary>Degrees that its owner may look aside: at the end of the range, and how many more right before him.</summary>
    const float LeastAngle = 50, MoreAngle = 50;

    static readonly Color free = new(0.227f, 1, 0.522f), locked = new(0, 0.8f, 0.8f);

    int target = Nobody;

    public required LineRenderer Beam { get; set; }

    /// <summary>Where the beam ends.</summary>
    public required ParticleSystem Sparks { get; set; }

    public override AvatarItemType Type => AvatarItemType.HealRay;

    public override void OnStateChanged(DataDictionary record)
    {
        if (Owner.IsLocal || !record.TryGetValue(TargetKey, out object? value) || value is not int told)
            return;
        if (told == Nobody && target != Nobody)
            Stop();
        target = told;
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
            && (distance > range || Vectors.Angle(way, Owner.LookDirection) > LeastAngle + MoreAngle * (1 - distance / range)))
        {
            Stop();
            return;
        }
        var found = Shots.Find(new(Owner.LookOrigin, way), range, Owner.IgnoreWOIDs, out var hit) ? Shots.FindTarget(hit.WoId) : null;
        if (found is null)
        {
            // Something has come between.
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

    /// <summary>Where everything has moved to.</summary>
    protected override void LateUpdate()
    {
        if (!IsRunning)
            return;
        var held = FindHeld();
        Vector3 from = MuzzlePoint!.Position, ahead = Owner.AimDirection;
        var to = held is not null ? EndAt(held)
            : Shots.Find(new(Owner.LookOrigin, ahead), FreeRange, Owner.IgnoreWOIDs, out var hit) ? hit.Point
            : Owner.LookOrigin + ahead * FreeRange;
        // It leaves the muzzle straight ahead and bends to its end.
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

/// <summary>A world object that says where a healing ray ends on it.</summary>
public interface IHealRayAttachementObject
{
    SceneObject GetHealRayAttachmentObject();
}

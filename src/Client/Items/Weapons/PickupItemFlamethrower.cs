/*
 * The base class calls OnRunningChanged to switch the flames and, only for a local owner, Work
 * once per weapon interval to strike every target in a wide sweep from the muzzle.
 */
namespace Pavuro.Client.Items;

/// <summary>Sets targets on fire.</summary>
public sealed class PickupItemFlamethrower : PickupItemWithFuel
{
    const float Radius = 1.2f;

    /// <summary>Set by the template.</summary>
    public ParticleSystem[] Flames { get; set; } = [];

    public override AvatarItemType Type => AvatarItemType.Flamethrower;

    /// <summary>
    /// IsRunning already holds the new state when the base class calls this.
    /// </summary>
    protected override void OnRunningChanged()
    {
        foreach (var flame in Flames)
        {
            if (IsRunning)
                flame.Play();
            else
                flame.Stop();
        }
    }

    protected override void Work()
    {
        var line = new Ray(Muzzle, Owner.LookDirection);
        foreach (var (target, hit) in Shots.Sweep(Owner, line, Radius, Weapon.Range))
        {
            Shots.Strike(target, new(Weapon.Hit));
            Shots.ShowImpact(hit, line, Owner.WorldObjectParent!.OwnerActorNr, 0);
        }
    }
}

using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Shows the requirements of an object to nearby players, in a slowly rotating ring above it.</summary>
public sealed class UseInteratorVisualization : Component
{
    const float RingRadius = 1.3f, DegreesPerSecond = 20, MaxDistance = 25, ScaleTime = 1;

    /// <summary>Scale of the labels, from 0 to 1.</summary>
    float size;

    public required QBWorldObjectClient Owner { get; set; }

    public List<UseRequirement> Requirements { get; set; } = [];

    /// <summary>The center of the ring, in object space.</summary>
    public Vector3 Pivot { get; set; }

    /// <summary>Call this when labels have been added or removed.</summary>
    public void CalculateSpacing()
    {
        int active = Requirements.Count(requirement => requirement.IsActive);
        float angle = 0;
        foreach (var requirement in Requirements)
        {
            if (!requirement.IsActive)
                continue;
            requirement.CalculatePosAroundPivot(Pivot, angle, active > 1 ? RingRadius : 0);
            requirement.SetScale(size);
            angle += 360f / active;
        }
        Enabled = active > 0;
    }

    protected override void Update()
    {
        bool isNear = Vector3.Distance(Transform.Position, QBGameControllerBase.SpawnRoleDataMediatorLocal.Position.Value) < MaxDistance;
        if (isNear)
            Transform.RotateAround(Transform.Position, Vector3.UnitY, DegreesPerSecond * Time.Delta);
        float wanted = isNear ? 1 : 0;
        if (size == wanted)
            return;
        size = Numbers.MoveTowards(size, wanted, Time.Delta / ScaleTime);
        foreach (var requirement in Requirements)
            requirement.SetScale(size);
    }
}

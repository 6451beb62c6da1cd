/*
 * Checks the pool of templates from which the game copies its objects. The expected entries are
 * found by reflection and from the item lists, so a new kind without a template fails here without
 * any change to the test. Faults are collected in a list and asserted once, so one run reports
 * them together. Further tests compare effect pools with their enum and vehicle classes with their
 * travel type.
 */
using System.Numerics;
using System.Reflection;
using Pavuro.Client.Items;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.World;

public class TemplatePoolTest
{
    [Fact]
    public void Entries_OfFullPool_AreCompleteAndVisible()
    {
        var pool = GameTemplates.Pool().Get<TemplatePool>()!;
        var faults = new List<string>();
        faults.AddRange(NamesOfEntries().Except(pool.Entries.Keys).Select(name => $"{name} is missing"));
        faults.AddRange(ItemKinds.Found.Where(item => !pool.Entries.ContainsKey($"Pickup{item.Type}"))
            .Select(item => $"No pickup template for {item.Type}"));
        // Items with an effect need no held template, and the laser pointer is exempt as well.
        faults.AddRange(ItemKinds.All.Where(item => item.Effect is null && item.Type != AvatarItemType.LaserPointer
            && !pool.Entries.ContainsKey($"Held{item.Type}")).Select(item => $"No held template for {item.Type}"));
        foreach (var (name, value) in pool.Entries)
        {
            if (value is Component { Object: null })
                faults.Add($"{name} has no object");
            // An entry is either a scene object or a component on one. Other values give null here
            // and skip the checks of the tree.
            var template = (value as SceneObject).OrNull() ?? (value as Component).OrNull()?.Object;
            // Having no mesh renderers is accepted if another kind of renderer exists below the
            // object.
            if (template.OrNull()?.Get<ObjectTemplate>() is { } parts
                && (parts.Collider == null || parts.MeshRenderers.Length == 0 && parts.Object.GetBelow<Renderer>() is null))
                faults.Add($"{name} has no renderer or collider");
            foreach (var component in template.OrNull()?.GetAllBelow<Component>(includeInactive: true) ?? [])
            {
                // Properties that refer to components must be set, and to the same tree. Otherwise copies would share them.
                if (component.GetType().Assembly != typeof(Component).Assembly
                    && component.GetType().Assembly != typeof(GameTemplates).Assembly)
                    foreach (var part in component.GetType().GetProperties(BindingFlags.Public | BindingFlags.Instance)
                        .Where(part => part.SetMethod is { IsPublic: true } && typeof(Component).IsAssignableFrom(part.PropertyType)))
                        if (part.GetValue(component) is Component named ? named.Object?.Root != template!.Root
                            : new NullabilityInfoContext().Create(part).ReadState == NullabilityState.NotNull)
                            faults.Add($"{name}: {component.GetType().Name}.{part.Name} is missing or elsewhere");
                // Up to a tenth of the triangles may face inward before a mesh counts as a fault.
                if (component is MeshFilter filter && filter.Mesh.OrNull() is { } mesh && Inward(mesh) > 0.1f)
                    faults.Add($"{name}: {component.Object.Name} is inside out");
            }
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void EffectPools_EveryKind_LastUntilLastParticle()
    {
        var pools = GameTemplates.Pool().Get<TemplatePool>()!.EnumPoolManager.Pools;
        // The last enum value needs no pool. Both sides are sorted, so a missing kind and a
        // duplicate one both fail.
        Assert.Equal(Enum.GetValues<PoolEnums>().SkipLast(1), pools.Select(pool => pool.PoolType).OfType<PoolEnums>().Order());
        Assert.All(pools.Select(pool => pool.Template).OfType<OneShotPooledParticleSystem>(), effect =>
        {
            // A particle emitted at the start with the longest lifetime must still fit into the
            // duration. Looping effects are exempt.
            var particles = effect.Object.Get<ParticleSystem>()!;
            Assert.True(particles.Loops || particles.Duration >= particles.Lifetime.Max, $"{effect} is cut off.");
        });
    }

    /// <summary>The server assigns seats by this entry, and the screens use it for the description of the key.</summary>
    [Fact]
    public void ObjectKinds_Vehicles_HaveTravelType() =>
        Assert.All(typeof(QBVehicleBase).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(QBVehicleBase)) && !type.IsAbstract),
            type => Assert.NotEqual(Travel.None, ObjectKinds.Of(type.GetCustomAttribute<KindAttribute>()!.Type).Travel));

    /// <summary>The properties of all pool extensions, and the classes of ready-made objects.</summary>
    static IEnumerable<string> NamesOfEntries()
    {
        foreach (var type in typeof(TemplatePool).Assembly.GetTypes())
        {
            // The setter of an extension property is a static method whose first parameter is the
            // extended object, so set_HeldX with a TemplatePool gives the entry HeldX.
            foreach (var method in type.GetMethods(BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly))
                if (method.Name.StartsWith("set_", StringComparison.Ordinal)
                    && method.GetParameters()[0].ParameterType == typeof(TemplatePool))
                    yield return method.Name[4..];
            // Takes only classes directly below an abstract base, so variants derived from a
            // concrete class need no entry. Pickups are left out because they are checked by item
            // type.
            if (type.IsSubclassOf(typeof(QBLogicObject)) && type.BaseType!.IsAbstract && type.IsDefined(typeof(KindAttribute))
                && !typeof(QBPickupItemBase).IsAssignableFrom(type))
                yield return type.Name;
        }
    }

    /// <summary>The fraction of triangles that face away from their own normals.</summary>
    static float Inward(Mesh mesh)
    {
        // Without normals the loop doesn't run, and the result is 0.
        int inward = 0;
        for (int i = 0; i < mesh.Triangles.Length && mesh.Normals.Length > 0; i += 3)
        {
            var (a, b, c) = (mesh.Triangles[i], mesh.Triangles[i + 1], mesh.Triangles[i + 2]);
            var (p, q, r) = (mesh.Vertices[a], mesh.Vertices[b], mesh.Vertices[c]);
            // The cross product follows the winding order, so a negative dot product means that
            // winding and normals disagree. The small limit ignores triangles with almost no area.
            if (Vector3.Dot(Vector3.Cross(q - p, r - p), mesh.Normals[a] + mesh.Normals[b] + mesh.Normals[c]) < -1e-7f)
                inward++;
        }
        // Three indices make a triangle, so 2 inward ones among 36 indices give 6 / 36, about
        // 0.17, which is above the limit of the test.
        return mesh.Triangles.Length == 0 ? 0 : inward * 3f / mesh.Triangles.Length;
    }
}

/*
 * Adds named properties to TemplatePool that read and write vehicle templates and their effect
 * through the pool's Get and Set, and a lookup from jet pack type to template that is built from
 * two of them.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Access to the vehicle templates of the pool.</summary>
public static class VehiclePool
{
    extension(TemplatePool pool)
    {
        public VehicleBaseObject QBJetPackTemplate { get => pool.Get<VehicleBaseObject>(); set => pool.Set(value); }

        public VehicleBaseObject QBJetPackDeluxeTemplate { get => pool.Get<VehicleBaseObject>(); set => pool.Set(value); }

        /// <summary>Effect shown where vehicles appear.</summary>
        public SceneObject ParticleFX_GroundAura { get => pool.Get<SceneObject>(); set => pool.Set(value); }
    }

    extension(TemplatePool)
    {
        // The templates are read when the dictionary is made, so one that is set later doesn't
        // reach a dictionary that already exists. Indexing with a type that has no entry throws
        // KeyNotFoundException.
        public static IReadOnlyDictionary<QBJetPack.JetPackType, VehicleBaseObject> JetPackTemplateLUT =>
            TemplatePool.Instance.GetOrMake(static pool =>
            new Dictionary<QBJetPack.JetPackType, VehicleBaseObject>
            {
                [QBJetPack.JetPackType.JetPack] = pool.QBJetPackTemplate,
                [QBJetPack.JetPackType.JetPackDeluxe] = pool.QBJetPackDeluxeTemplate,
            });
    }
}

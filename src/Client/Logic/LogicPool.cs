using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Templates and materials for logic objects.</summary>
public static class LogicPool
{
    extension(TemplatePool pool)
    {
        /// <summary>Moves an avatar from one teleporter to the other.</summary>
        public TeleportAvatar TeleportAvatarTemplate { get => pool.Get<TeleportAvatar>(); set => pool.Set(value); }

        public LinkObjectScript LinkObject { get => pool.Get<LinkObjectScript>(); set => pool.Set(value); }

        public ObjectLinkObjectScript ObjectLinkObject { get => pool.Get<ObjectLinkObjectScript>(); set => pool.Set(value); }

        public SphereVolumeIndicator RangeVisualizationObject { get => pool.Get<SphereVolumeIndicator>(); set => pool.Set(value); }

        /// <summary>For models that an enabler has switched off.</summary>
        public Material ObjectHiddenMaterial { get => pool.Get<Material>(); set => pool.Set(value); }
    }
}

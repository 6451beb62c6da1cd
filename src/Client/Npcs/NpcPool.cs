/*
 * Adds typed properties to TemplatePool, so that code such as AdvancedGhostIcon.Create can read a
 * template by name; they store nothing themselves and pass reads and writes to the pool's Get and
 * Set.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>Access to the templates of creatures and guns.</summary>
public static class NpcPool
{
    extension(TemplatePool pool)
    {
        public SentryGunBeam FireBeamObject { get => pool.Get<SentryGunBeam>(); set => pool.Set(value); }

        public SentryGunBeam IceBeamObject { get => pool.Get<SentryGunBeam>(); set => pool.Set(value); }

        public AdvancedGhostIcon GhostEditorIconObject { get => pool.Get<AdvancedGhostIcon>(); set => pool.Set(value); }

        public LineRangeIndicator LineRangeIndicator { get => pool.Get<LineRangeIndicator>(); set => pool.Set(value); }
    }
}

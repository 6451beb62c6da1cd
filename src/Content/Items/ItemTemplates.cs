/*
 * Fills the pool with held items, pickups and consumables, then sets the color and sound of hits
 * per ground material. ItemTemplate.FillAll finds the item classes by reflection, so a new weapon
 * class needs no entry here.
 */
using Pavuro.Client.Items;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Content;

/// <summary>All items that players can hold or take, and the effects of shots that hit the ground.</summary>
static class ItemTemplates
{
    internal static void Fill(TemplatePool pool)
    {
        ItemTemplate.FillAll(pool);
        ConsumableTemplates.Fill(pool);
        // Assigned as a whole table, so whatever GroundImpacts held before this line is replaced,
        // not merged.
        pool.GroundImpacts = new Dictionary<MaterialSound, GroundImpact>
        {
            [MaterialSound.None] = new("#FFE0A0", Assets.Sound("items/hit")),
            [MaterialSound.Soft] = new("#B8D880", Assets.Sound("steps/soft-1")),
            [MaterialSound.Hard] = new("#FFD080", Assets.Sound("steps/hard-1")),
            [MaterialSound.Wet] = new("#9CD8FF", Assets.Sound("steps/wet-1")),
            [MaterialSound.Parkeur] = new("#FFFFFF", Assets.Sound("steps/metal-1")),
            [MaterialSound.Bouncy] = new("#FF9AD0", Assets.Sound("steps/bouncy-1")),
            [MaterialSound.WhatEver] = new("#F0A860", Assets.Sound("steps/wood-1")),
        };
    }
}

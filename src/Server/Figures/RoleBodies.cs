using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The bodies that builders can give to the roles of a world.</summary>
public static class RoleBodies
{
    /// <summary>On it the role's figure stands.</summary>
    internal const float PlateHeight = 0.14f;

    /// <summary>Under which a body that is offered names itself.</summary>
    const string NumberKey = "DBId";

    /// <summary>All of them, one package after the other.</summary>
    public static byte[] Offer { get; } = [.. Enumerable.Range(1, Wardrobe.All.Length).SelectMany(PackageOf)];

    /// <summary>Puts the body of that number, counted from 1, into a group; null when there is none.</summary>
    public static WorldObjectNode? Create(World world, WorldObjectNode group, int number) =>
        number < 1 || number > Wardrobe.All.Length ? null
        : world.CreateWhole(ObjectKinds.Of(BlueprintType.Body), group.Id, Vector3.Zero, part => ModelOf(world, number, part));

    /// <summary>Puts a role into a world.</summary>
    /// <param name="skills">Named as in <see cref="AvatarAttributeSettingType"/>.</param>
    public static WorldObjectNode CreateRole(World world, Vector3 place, Quaternion rotation, QBTeam team, int body,
        GamePassTier tier = GamePassTier.Tier0,
        params ReadOnlySpan<(string Skill, object Value)> skills)
    {
        var role = world.CreateWhole(ObjectKinds.Of(WorldObjectType.AvatarSpawnRoleCreator), world.Root.Id, place,
            part => ModelOf(world, body, part), rotation);
        var settings = new DataDictionary();
        foreach (var (skill, value) in skills)
            settings.Add(skill, value);
        var data = HashtableFunctions.DeepCopyHashTable(role.Data!);
        (data["team"], data["RequiredRank"], data[AvatarAttributeSettingType.AvatarSettings]) = ((int)team, (int)tier, settings);
        PavuroSettingTools.EnforceSettingsConstraints(AttributeSettingWoType.Avatar, data);
        world.SetData(role, data);
        return role;
    }

    static byte[] PackageOf(int number)
    {
        var world = new World();
        var body = Create(world, world.Root, number)!;
        (body.GroupId, body.RunTimeData[NumberKey]) = (-1, number);
        return world.WritePart(body, running: true);
    }

    static Prototype ModelOf(World world, int body, ObjectPart part) =>
        world.CreatePrototype(Wardrobe.All[body - 1].CubesOf(part.Name), StockBody.CubeSize);
}

using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The bodies that builders can give to the classes of a world.</summary>
public static class RoleBodies
{
    /// <summary>The plate below the avatar of a class.</summary>
    internal const float PlateHeight = 0.14f;

    /// <summary>The runtime value with the id of an offered body.</summary>
    const string NumberKey = "DBId";

    static readonly byte[] outfits = [.. Enumerable.Range(1, RoleOutfits.All.Length).SelectMany(
        number => PackageOf(number, world => part => ModelOf(world, number, part)))];

    /// <summary>
    /// All bodies that a builder can choose, one package after the other: the builder's own avatars, then the standard ones.
    /// </summary>
    internal static byte[] OfferTo(ProfileRecord builder, AvatarStore avatars) =>
        [.. OwnOf(builder, avatars).SelectMany(avatar => PackageOf(RoleOutfits.All.Length + avatar.Id, LookOf(avatar, avatars))),
            .. outfits];

    /// <summary>Adds the body with the given id to a group. Returns null if the builder can't choose it.</summary>
    internal static WorldObjectNode? Create(World world, WorldObjectNode group, int number, ProfileRecord builder, AvatarStore avatars) =>
        number > 0 && number <= RoleOutfits.All.Length ? Create(world, group, part => ModelOf(world, number, part))
        : OwnOf(builder, avatars).FirstOrDefault(avatar => RoleOutfits.All.Length + avatar.Id == number) is { } own
            ? Create(world, group, LookOf(own, avatars)(world)) : null;

    /// <summary>Adds a class to a world.</summary>
    /// <param name="skills">Named as in <see cref="AvatarAttributeSettingType"/>.</param>
    public static WorldObjectNode CreateRole(World world, Vector3 place, Quaternion rotation, QBTeam team, int body,
        GamePassTier tier = GamePassTier.Tier0,
        params ReadOnlySpan<(string Skill, object Value)> skills)
    {
        var role = world.CreateWithParts(ObjectKinds.Of(WorldObjectType.AvatarSpawnRoleCreator), world.Root.Id, place,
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

    /// <summary>Bought avatars aren't included: they are only for the buyer, and others would have to buy them.</summary>
    static IEnumerable<AvatarRecord> OwnOf(ProfileRecord builder, AvatarStore avatars) =>
        avatars.OwnedBy(builder).Select(avatar => avatar.Value).Where(avatar => !avatar.IsBought);

    static Func<World, Func<ObjectPart, Prototype>> LookOf(AvatarRecord avatar, AvatarStore avatars)
    {
        var model = BodyModels.Read(avatars.BodyOf(avatar.Id));
        return world => part => world.AddPrototype(model(part));
    }

    static WorldObjectNode Create(World world, WorldObjectNode group, Func<ObjectPart, Prototype> model) =>
        world.CreateWithParts(ObjectKinds.Of(BlueprintType.Body), group.Id, Vector3.Zero, model);

    static byte[] PackageOf(int number, Func<World, Func<ObjectPart, Prototype>> look)
    {
        var world = new World();
        var body = Create(world, world.Root, look(world));
        (body.GroupId, body.RunTimeData[NumberKey]) = (-1, number);
        return world.WritePart(body, running: true);
    }

    static Prototype ModelOf(World world, int body, ObjectPart part) =>
        world.CreatePrototype(RoleOutfits.All[body - 1].CubesOf(part.Name), StockBody.CubeSize);
}

/*
 * Checks how the server's material descriptions become the client's repository, and how materials
 * are written as SQL and as texture layers. A material's id is its position in the server's list,
 * so the order there must match the client's own descriptions.
 */
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Cubes;

public class MaterialsTest : CubeTest
{
    [Fact]
    public void Materials_ServerList_DefinesIds()
    {
        var materials = new QBMaterialRepository();
        materials.AddMaterials(Materials.Describe());

        Assert.Equal(60, materials.MaterialCount);
        for (int id = 0; id < 60; id++)
            Assert.Equal(MaterialDescription.MaterialDescriptions[id].Name, materials.GetMaterial((byte)id).Name);
        Assert.Equal(AvatarModifierPackageType.Fire, materials.GetMaterial(26).ModifierPackageType);

        // Ids beyond the list use a plain material that can't be unlocked.
        Assert.Equal((0.43f, false), (materials.GetMaterialPhysicalProperties(255).Friction, materials.GetMaterial(60).IsUnlocked));

        var soft = materials.GetMaterial(56);
        Assert.True(soft.IsDestructible);
        Assert.False(soft.IsAvailable);
        // The flag is static. Ending the session resets it, which also keeps it from reaching
        // other tests.
        QBMaterialRepository.AllowDestructibleMaterialSelection = true;
        Assert.True(soft.IsAvailable);
        SessionState.End();
        Assert.False(soft.IsAvailable);
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 5)]
    public void Materials_FirstIsLockedOrBreakable_Throws(bool unlocked, float toughness)
    {
        var entries = Materials.Describe();
        // This entry must be unlocked and unbreakable. Each case violates one of the two: locked
        // with toughness 0, or unlocked with toughness 5.
        entries[21] = entries[21] with { IsUnlocked = unlocked, Physics = [0.43f, 0, 1, 20, toughness] };

        Assert.Throws<InvalidDataException>(() => new QBMaterialRepository().AddMaterials(entries));
    }

    [Fact]
    public void NewMaterial_TextWithQuotes_IsEscapedInSql()
    {
        var material = SceneObject.Create("Robert'); DROP TABLE `Material`; --")
            .Add(new OverrideMaterial { Description = @"ends with \", PriceGold = 5 });

        // Quotes and backslashes are doubled. A single backslash before the closing quote would
        // escape it and let the text run on. Values not set above are the component's defaults.
        Assert.EndsWith(
            @"VALUES ('Robert''); DROP TABLE `Material`; --', 'ends with \\', 'Cube/Materials/scarletred00', '0', '0', '', '5', '0.43', '0', '1', '20', '0');" + "\n", material.ToString());
    }

    [Fact]
    public void AtlasLayers_Copied_AreTilesWithoutBorder()
    {
        // Every pixel of the atlas has a different color.
        var atlas = new Texture(512, 512);
        // A byte can't hold 0 to 511, so red and green take the low bytes of X and Y, and blue
        // their high bits: 1 for X, 2 for Y.
        for (int i = 0; i < atlas.Pixels.Length; i += 4)
            (atlas.Pixels[i], atlas.Pixels[i + 1], atlas.Pixels[i + 2]) =
                ((byte)(i / 4 % 512), (byte)(i / 2048), (byte)(i / 4 % 512 / 256 + i / 2048 / 256 * 2));

        var sheet = MaterialSheet.Create(atlas);

        Assert.Equal((62, 62 * 64, 64), (sheet.Width, sheet.Height, sheet.Layers));
        // The fourth tile of the second row from the bottom. Its first visible pixel is one pixel from the border.
        const int Layer = 6 * 8 + 3;
        // Layers count rows from the top but pixels count from the bottom, so row 6 of 0 to 7
        // starts at Y 64.
        Assert.Equal((3 * 64 + 1, 64 + 1), At(0, Layer * 62));
        Assert.Equal((3 * 64 + 62, 64 + 62), At(61, Layer * 62 + 61));

        (int, int) At(int x, int y)
        {
            int i = (y * sheet.Width + x) * 4;
            return (sheet.Pixels[i] + (sheet.Pixels[i + 2] & 1) * 256, sheet.Pixels[i + 1] + (sheet.Pixels[i + 2] >> 1) * 256);
        }
    }
}

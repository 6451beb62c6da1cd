namespace Pavuro.Model;

/// <summary>What an uploaded picture shows.</summary>
public enum ImageType : byte
{
    Planet = 0,
    Avatar = 1,
    Item = 2,
}

/*
 * Numbers the rocket kinds, with Normal as the enum's default value.
 */
namespace Pavuro.Model;

public enum RocketType
{
    Normal = 0,
    Speedy = 1,
    Insane = 2,
}

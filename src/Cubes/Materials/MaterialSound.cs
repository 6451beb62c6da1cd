namespace Pavuro.Cubes;

/// <summary>How a material sounds when it is hit.</summary>
public enum MaterialSound
{
    None,
    Soft,
    Hard,
    Wet,
    Parkeur,
    Bouncy,
    WhatEver,
}

global using System.Numerics;
global using Pavuro.Engine;

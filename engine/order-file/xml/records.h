#pragma once

#include "engine/order-file/xml/element.h"

// The records of an order's document. Each function writes its record into the element, or reads it
// from there.

// Values: values.cpp
void ColourFields(const TXmlElement& e, TCuloare& colour);
void ProfileFields(const TXmlElement& e, TProfil& profile);
void VariableFields(const TXmlElement& e, TArrayOfTVariabila& variables);
void PriceTableFields(const TXmlElement& e, TSetariTabelPret& grid);
void StampFields(const TXmlElement& e, TDateCreare& stamp);
void ClientFields(const TXmlElement& e, TDateClient& client);
void OfferFields(const TXmlElement& e, TDateOferta& offer);

// These are children of their owner's element, and before version 11 attributes of it.
void OwnColour(const TXmlElement& owner, TCuloareSimplu& colour);
void DefaultGlass(const TXmlElement& owner, TTermopan& glass);
void OpeningGlass(const TXmlElement& owner, TTermopan& glass);

// accessories.cpp
void AccessoryListFields(const TXmlElement& e, TAccesorii& list);

// shapes.cpp
void ShapeFields(const TXmlElement& e, std::unique_ptr<TFormaNereg>& shape, TObjComanda& owner,
                 TOchi* opening);
void GlazingBarFields(const TXmlElement& e, TOchi& opening);
void ReadOldAdditions(const TXmlElement& window, TProfileSup4Laturi& additions);

// Tables, which are attributes of their owner's element: tables.cpp
enum class TPacking { Plain, Zip };
void TableField(const TXmlElement& owner, const QString& name, TClientDataSet& table,
                TPacking packing = TPacking::Plain);
void ConsumptionTable(const TXmlElement& root, TComandaCFU& order);
void CalculationTables(const TXmlElement& root,
                       TComandaCFU& order); ///< those that no preview needs
void HardwareSetTables(const TXmlElement& e, TOchi& opening);

// items.cpp
void WriteWindow(const TXmlElement& e, TFereastraUsa& window);
/// One whose parts form no tree comes without them, and is marked `TrebuieStearsa`.
std::unique_ptr<TFereastraUsa> ReadWindow(const TXmlElement& e, bool isInPanel);
void WritePanel(const TXmlElement& e, TPanou& panel);
std::unique_ptr<TPanou> ReadPanel(const TXmlElement& e);
